#pragma once

#include "engine/ui/Widget.h"
#include "shared/Faction.h"

namespace engine::ui {
class Label;
class Sprite;
}
class KScrollView;

namespace UI::Faction {

// The number of a level above the pages.
class SupportRequestIndexNode : public engine::ui::Widget {
public:
    void Set(int level, bool isLocked);
    void SetSelectRatio(float ratio);  // how much of its page is shown

    REFLECTED_COMPONENT(SupportRequestIndexNode)

private:
    engine::Ref<engine::ui::Widget> _selectorObject;
    engine::Ref<engine::SceneObject> _lockedObject;
    engine::Ref<engine::ui::Label> _indexLabel;
};

// The requests of one faction: a page for each level of amity, and a row of their numbers. Whichever of the two is
// dragged takes the other along.
class SupportRequestList : public engine::Component {
public:
    using FactionType = Shared::Faction::FactionType;

    void Set(FactionType type);  // at the level where something runs, else at the player's own
    void Refresh();
    engine::SceneObject* GetRequestAvailableButton() const;

    void OnLateFrame() override;

    REFLECTED_COMPONENT(SupportRequestList)

private:
    void FillHeader();
    void FillLevels();
    int LevelCount() const;
    void ShowOffset(float offset);
    static float Step(KScrollView& list);  // from one node to the next

    engine::Ref<engine::ui::Label> _factionTitleLabel;
    engine::Ref<engine::ui::Label> _gradeTextLabel;
    engine::Ref<engine::ui::Label> _pointsLabel;
    engine::Ref<engine::ui::Sprite> _gaugeUpperSprite;
    engine::Ref<KScrollView> _indexList;
    engine::Ref<KScrollView> _nodeList;
    engine::Ref<engine::ui::Widget> _nextArrow;
    engine::Ref<engine::ui::Widget> _prevArrow;

    FactionType _type = FactionType::Invalid;
    float _prevNodeOffset = -1;
    int _resetIndex = -1;
};
}
