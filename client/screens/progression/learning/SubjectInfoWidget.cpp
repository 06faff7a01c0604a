/*
 * Shows one goal of the learning guide in two components, a title part and a detail part, each
 * holding a pointer to the goal it was last given. In the title part the goal's achievement state,
 * its lock and the current target decide a mode, and the mode decides what the button says and
 * does. The button only passes a request to LearningGuideSystem or opens a popup; the display
 * follows when RefreshMode and RefreshAchievedInfo are called again. The detail part takes its
 * fallback icon from the sprite in OnCreate, so OnCreate has to run before the first SetSubject.
 */
#include "progression/learning/SubjectInfoWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Guide.h"
#include "gamedata/Prototypes.h"
#include "progression/LearningGuideSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/Title.h"
#include "progression/learning/LearningGuideGroup.h"
#include "progression/learning/StarHolderWidget.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::LearningGuideSystem;

REFLECT_COMPONENT(SubjectTitleWidget, engine::Component,
                  FIELDS(_titleLabel, _progressRatioSprite, _progressRatioText, _completedIcon, _guideButton,
                         _hintInfoHelper, _lockedIcon, _completedLabel),
                  CALLS())
REFLECT_COMPONENT(SubjectDetailWidget, engine::Component,
                  FIELDS(_starHolderWidgetForDifficulty, _starHolderWidgetForCooperative, _textDescription,
                         _rewardItemIcon, _rewardItemLabel, _rewardTitleLabel, _rewardHelper),
                  CALLS())

void SubjectTitleWidget::OnCreate() {
    _guideButton->Clicked.Add(*this, &SubjectTitleWidget::OnGuideButton);
    _hintInfoHelper->Clicked.Add(*this, [this] {
        if (_subject)
            LearningGuideGroup::ShowHintPopup(*_subject);
    });
}

void SubjectTitleWidget::SetSubject(const Advice& subject) {
    // Only the address is kept, so the Advice has to stay alive until another SetSubject replaces
    // it.
    _subject = &subject;
    _titleLabel->SetText(subject.Name());
    UIUtility::UpdateAnchors(&_hintInfoHelper->Object());
    RefreshMode();
    RefreshAchievedInfo();
}

void SubjectTitleWidget::RefreshMode() {
    const LearningGuideSystem& guide = LearningGuideSystem::Instance();
    if (!_subject)
        return;
    const auto* state = guide.GetAchievementState(_subject->Id);  // none counts as not begun
    // The first match wins, so the order matters: a completed goal that is also locked counts as
    // ReceivedReward, and a locked goal that is the current target still counts as Learning and
    // can be cancelled.
    SetMode(state && state->Complete()                        ? Mode::ReceivedReward
            : state && state->Achieved()                      ? Mode::CanReceiveReward
            : guide.TargetAdvice() == _subject                ? Mode::Learning
            : LearningGuideSystem::IsSubjectLocked(*_subject) ? Mode::Locked
                                                              : Mode::None);
}

void SubjectTitleWidget::SetMode(Mode mode) {
    _mode = mode;
    const bool isReward = mode == Mode::CanReceiveReward;
    // Locked and ReceivedReward hide the button; its text then falls through to the start wording,
    // which is not seen.
    _guideButton->Object().SetActive(mode == Mode::None || mode == Mode::Learning || isReward);
    _completedLabel->SetActive(mode == Mode::ReceivedReward);
    _guideButton->SetText(isReward                 ? T::_("가이드 완료")
                          : mode == Mode::Learning ? T::_("가이드 취소")
                                                   : T::_("가이드 시작"));
    _guideButton->SetStyle(isReward ? PresetButton::Style::Solid : PresetButton::Style::Border);
    _guideButton->SetEffect(isReward ? PresetButton::Effect::Emphasis : PresetButton::Effect::None);
}

void SubjectTitleWidget::OnGuideButton() {
    if (!_subject)
        return;
    LearningGuideSystem& guide = LearningGuideSystem::Instance();
    // Relies on the mode stored by the last SetMode, so a tap does what the button says even if
    // the state has moved on since.
    if (_mode == Mode::None)
        guide.SelectCurriculum(*_subject);
    else if (_mode == Mode::Learning)
        guide.CancelCurriculum(*_subject);
    else if (_mode == Mode::CanReceiveReward)
        LearningGuideGroup::ShowRewardPopupWidget(*_subject, true);
}

void SubjectTitleWidget::RefreshAchievedInfo() {
    if (!_subject)
        return;
    const auto* state = LearningGuideSystem::Instance().GetAchievementState(_subject->Id);  // none before any news
    const bool isLocked = LearningGuideSystem::IsSubjectLocked(*_subject);
    // The bar and the percentage belong to goals still under way: a Ratio of 0.4 fills 40 percent
    // of the sprite, but a locked or completed goal shows just its icon.
    const bool hasRatio = state && !isLocked && !state->Complete();
    _completedIcon->SetActive(state && state->Complete());
    _lockedIcon->SetActive(isLocked);
    _progressRatioSprite->Object().SetActive(hasRatio);
    _progressRatioText->Object().SetActive(hasRatio);
    // Past this point state can't be null, because hasRatio includes that test.
    if (!hasRatio)
        return;
    _progressRatioSprite->SetFillAmount(state->Ratio);
    _progressRatioText->SetText(T::Format("{0:P0}", state->Ratio));
}

void SubjectDetailWidget::OnCreate() {
    // Remembered before SetSubject overwrites the sprite name, since it can't be read back
    // afterwards.
    _rewardItemDefaultIcon = _rewardItemIcon->SpriteName();
    _rewardHelper->Clicked.Add(*this, [this] {
        if (_subject)
            LearningGuideGroup::ShowRewardPopupWidget(*_subject, false);
    });
}

void SubjectDetailWidget::SetSubject(const Advice& subject) {
    _subject = &subject;
    _starHolderWidgetForDifficulty->SetStars(subject.Difficulty());
    _starHolderWidgetForCooperative->SetStars(subject.Cooperation());
    _textDescription->SetText(subject.Description());

    const auto& items = subject.RewardItems();
    _rewardItemIcon->Object().SetActive(!items.empty());
    _rewardItemLabel->Object().SetActive(!items.empty());
    // One item alone can lend its own name and icon. With two items, or when no prototype is
    // found, the pointer is null and the goal's summary name and the default icon are used.
    const auto prototype =
        items.size() == 1 ? Yaml::PrototypeYaml::GetItemPrototype(items[0].prototype_id, items[0].level) : nullptr;
    _rewardItemLabel->SetText(prototype ? std::string_view(prototype->Name)
                                        : std::string_view(subject.RewardItemsName()));
    // The default has to be put back explicitly, or the icon of the goal shown before would
    // remain.
    _rewardItemIcon->SetSpriteName(prototype ? prototype->Icon : _rewardItemDefaultIcon);
    // A goal without a known title clears the label for the same reason.
    const auto* title = StatisticsSystem::Instance().GetTitle(subject.RewardTitleId());
    _rewardTitleLabel->SetText(title ? std::string_view(title->Name()) : std::string_view());
}
