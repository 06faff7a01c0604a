#pragma once

#include <memory>
#include <string>

#include "ui/UIBase.h"

namespace engine::ui {
class Panel;
class Sprite;
class TweenAlpha;
class TweenScale;
}
namespace Logic::PlayGuide::ClickTarget {
class Locator;
}

// The hand with which the guide shows the player what to tap: for its own events, and in his first missions.
class PlayGuideHelperGroup : public UIBase {
public:
    using Locator = Logic::PlayGuide::ClickTarget::Locator;

    void EnableClickTarget(std::unique_ptr<Locator> locator);  // it decides from now on where the hand points
    void DisableClickTarget();
    const Locator* ClickTarget() const { return _clickTargetLocator.get(); }

    PlayGuideHelperGroup();
    ~PlayGuideHelperGroup() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PlayGuideHelperGroup)

private:
    void FollowMissions();

    engine::Ref<engine::ui::Panel> _clickTargetPanel;
    engine::Ref<engine::SceneObject> _clickTarget;
    engine::Ref<engine::ui::Sprite> _clickTargetHand;

    std::unique_ptr<Locator> _clickTargetLocator;
    float _clickTargetPrevScale = 1;
    std::string _missionStep;  // that the player is at
};
