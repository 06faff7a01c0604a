/*
 * Declares the two components that present a selected goal of the learning guide, its title with
 * the action button and its details with the rewards. Both are filled through SetSubject and point
 * to the goal without owning it.
 */
#pragma once

#include "progression/Advice.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class SelectableButton;
class StarHolderWidget;

// The head of a goal: how far the player is, and the button that starts, cancels or ends it.
class SubjectTitleWidget : public engine::Component {
public:
    using Advice = Logic::LearningGuide::Advice;
    // Decides the wording, style and visibility of the button as well as what a tap on it does.
    enum class Mode { None, Locked, Learning, CanReceiveReward, ReceivedReward };

    void SetSubject(const Advice& subject);
    // Works out the mode again from LearningGuideSystem; without a subject it changes nothing.
    void RefreshMode();
    // Updates the icons and the progress, but not the button, so a change of state may need both
    // refreshes.
    void RefreshAchievedInfo();

    void OnCreate() override;

    REFLECTED_COMPONENT(SubjectTitleWidget)

private:
    void SetMode(Mode mode);
    void OnGuideButton();

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Sprite> _progressRatioSprite;
    engine::Ref<engine::ui::Label> _progressRatioText;
    engine::Ref<engine::SceneObject> _completedIcon;
    engine::Ref<SelectableButton> _guideButton;
    engine::Ref<Selectable> _hintInfoHelper;
    engine::Ref<engine::SceneObject> _lockedIcon;
    engine::Ref<engine::SceneObject> _completedLabel;
    Mode _mode = Mode::None;
    // Null until the first SetSubject; the handlers and refreshes check for that.
    const Advice* _subject = nullptr;
};

// How hard a goal is, what it is about, and what it brings.
class SubjectDetailWidget : public engine::Component {
public:
    using Advice = Logic::LearningGuide::Advice;

    void SetSubject(const Advice& subject);

    void OnCreate() override;

    REFLECTED_COMPONENT(SubjectDetailWidget)

private:
    engine::Ref<StarHolderWidget> _starHolderWidgetForDifficulty;
    engine::Ref<StarHolderWidget> _starHolderWidgetForCooperative;
    engine::Ref<engine::ui::Label> _textDescription;
    engine::Ref<engine::ui::Sprite> _rewardItemIcon;
    engine::Ref<engine::ui::Label> _rewardItemLabel;
    engine::Ref<engine::ui::Label> _rewardTitleLabel;
    engine::Ref<Selectable> _rewardHelper;
    // Icon shown when the reward isn't exactly one item with a known prototype.
    std::string _rewardItemDefaultIcon;
    const Advice* _subject = nullptr;
};
