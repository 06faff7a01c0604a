#pragma once

#include <memory>

#include "map/indicators/MapIndicator.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
}
namespace Logic::Party {
class Member;
}
class PlayerBehavior;

// The markers that there are, each with a template in the layout of the map.

class MapIconIndicator : public MapIndicator {
public:
    void SetIcon(std::string_view icon, const engine::Color& color, int size, int depth);

    REFLECTED_COMPONENT(MapIconIndicator)

private:
    engine::Ref<engine::ui::Sprite> _sprite;
};

// Somebody in view, somebody of the player's party, or both. Those of the party are numbered, and known wherever they
// are on the island.
class MapPlayerIndicator : public MapIndicator {
public:
    void SetPlayer(PlayerBehavior* player);
    void SetMember(const std::shared_ptr<Logic::Party::Member>& member, int number);

    void OnInitialized() override;
    void OnUpdate() override;
    void OnRefresh(Refresh reason) override;

    REFLECTED_COMPONENT(MapPlayerIndicator)

private:
    void UpdateReveal();
    void UpdateSprite();
    bool IsHiddenMember() const;

    engine::Ref<engine::ui::Sprite> _sprite;
    engine::Ref<engine::ui::Label> _number;
    engine::Ref<PlayerBehavior> _player;
    std::shared_ptr<Logic::Party::Member> _member;
};

// The flag of a tribe, on its land.
class MapFlagIndicator : public MapIndicator {
public:
    const std::string& ClanId() const { return _clanId; }
    void SetOwnerClan(const std::string& clanId);

    float VisibleZoom() const override { return 2; }
    void OnRefresh(Refresh reason) override;

    REFLECTED_COMPONENT(MapFlagIndicator)

private:
    void RefreshState();

    engine::Ref<engine::ui::Sprite> _flagSprite;
    engine::Ref<engine::ui::TextureWidget> _emblemTexture;
    std::string _clanId;
};
