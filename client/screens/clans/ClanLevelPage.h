#pragma once

#include <utility>
#include <vector>

#include "clans/ClanMenuPage.h"
#include "core/Point2.h"
#include "uikit/SelectableWidget.h"

namespace Logic::Clan {
class Clan;
}
namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
}
class KScrollView;

// What a tribe gains with a level. Levels that are still to come are dimmed.
class ClanLevelInfoNode : public SelectableWidget {
public:
    void Set(int level, std::string_view description);

    REFLECTED_COMPONENT(ClanLevelInfoNode)

private:
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _commentLabel;
};

// How far the player's tribe has come.
class ClanLevelPage : public ClanMenuPage {
public:
    void OnEnable() override;

    REFLECTED_COMPONENT(ClanLevelPage)

private:
    void InitLevelRewards();
    void SetExp(const Logic::Clan::Clan& clan);

    engine::Ref<engine::ui::TextureWidget> _emblemTexure;
    engine::Ref<engine::SceneObject> _noEmblem;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Sprite> _expGaugeUpper;
    engine::Ref<engine::ui::Label> _expGaugeLabel;
    engine::Ref<KScrollView> _levelRewards;

    std::vector<int> _levels;  // of the rows
};
