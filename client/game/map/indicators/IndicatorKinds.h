#pragma once

#include <memory>

#include "map/indicators/MapIndicator.h"
#include "shared/Faction.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
}
namespace Logic::Party {
class Member;
}
namespace Yaml {
struct IndicatorData;
}
class AnimalBehavior;
class Artifact;
class PlayerBehavior;

// The markers that there are, each with a template in the layout of the map.

class MapIconIndicator : public MapIndicator {
public:
    void SetIcon(std::string_view icon, const engine::Color& color, int size, int depth);

    REFLECTED_COMPONENT(MapIconIndicator)

private:
    engine::Ref<engine::ui::Sprite> _sprite;
};

// Something of a faction: its sign, with a smaller one over it.
class MapFactionIndicator : public MapIndicator {
public:
    Shared::Faction::FactionType FactionType{};

    void SetIcon(std::string_view icon, const engine::Color& color, int size, int depth);
    void SetSubIcon(std::string_view icon, const engine::Color& color, int size);

    REFLECTED_COMPONENT(MapFactionIndicator)

private:
    engine::Ref<engine::ui::Sprite> _mainSprite;
    engine::Ref<engine::ui::Sprite> _subSprite;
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
    void UpdatePortrait();
    bool IsHiddenMember() const;

    engine::Ref<engine::ui::Sprite> _sprite;
    engine::Ref<engine::ui::Label> _number;
    engine::Ref<engine::ui::TextureWidget> _portraitTexture;  // on the world map
    engine::Ref<PlayerBehavior> _player;
    std::shared_ptr<Logic::Party::Member> _member;
};

// An animal, in a colour that says how dangerous it is for the player.
class MapAnimalIndicator : public MapIndicator {
public:
    void SetAnimal(AnimalBehavior& animal);
    static engine::Color GetLevelDeltaColor(int delta);  // by how many levels it is above him

    void OnRefresh(Refresh reason) override;

    REFLECTED_COMPONENT(MapAnimalIndicator)

private:
    void UpdateSprite();

    engine::Ref<engine::ui::Sprite> _sprite;
    engine::Ref<AnimalBehavior> _animal;
};

// A building whose kind is marked on the map.
class MapArtifactIndicator : public MapIndicator {
public:
    void SetArtifact(Artifact& building, const Yaml::IndicatorData& indicator);

    float VisibleZoom() const override { return _visibleZoom; }

    REFLECTED_COMPONENT(MapArtifactIndicator)

private:
    engine::Ref<engine::ui::Sprite> _sprite;
    float _visibleZoom = 0;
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
