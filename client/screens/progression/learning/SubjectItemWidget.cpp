/*
 * Fills the list of the learning guide: a heading for each kind of goal and below it one pooled
 * row per goal. The heading component picks its goals from StatisticsSystem, sizes itself to fit
 * them and passes the clicks of the rows on through a single signal. Each row reads progress, lock
 * and target from LearningGuideSystem whenever it is refreshed and stores only the pointer to its
 * goal. Selection is set from outside through RefreshSelectedStates, which compares those
 * pointers.
 */
#include "progression/learning/SubjectItemWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Guide.h"
#include "progression/LearningGuideSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/skills/LearningTag.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/Notification.h"

using L10N::T;
using Logic::LearningGuideSystem;
using Logic::LearningGuide::Learning;

REFLECT_COMPONENT(SubjectItemWidget, SelectableWidget,
                  FIELDS(_progressTag, _iconCompleted, _lockedIcon, _text, _processRatioSprite, _processRatioLabel,
                         _notification),
                  CALLS())
REFLECT_COMPONENT(SubCategoryItemWidget, engine::Component, FIELDS(_titleWidget, _text, _subjectItemWidget), CALLS())

void SubjectItemWidget::SetSubject(const Advice& subject) {
    // Loading the same goal again keeps the row selected; a row that is reused for another goal
    // must not inherit the selection. Progress and notification are refreshed in both cases.
    if (Subject != &subject) {
        Subject = &subject;
        _text->SetText(subject.Recommended() ? engine::Concat(T::_("[추천]"), " ", subject.Name()) : subject.Name());
        SetSelected(false);
    }
    RefreshAchievedInfo();
    RefreshNotification();
}

void SubjectItemWidget::RefreshAchievedInfo() {
    const LearningGuideSystem& guide = LearningGuideSystem::Instance();
    const auto* state = Subject ? guide.GetAchievementState(Subject->Id) : nullptr;
    const bool isLocked = Subject && LearningGuideSystem::IsSubjectLocked(*Subject);
    const bool isComplete = state && state->Complete(), hasRatio = state && !isLocked && !isComplete;
    _iconCompleted->SetActive(isComplete);
    _lockedIcon->SetActive(isLocked);
    // Only the current target carries a tag, and only once it has a state: Learned when achieved,
    // InProgress before that.
    _progressTag->Refresh(!state || guide.TargetAdvice() != Subject ? Learning::None
                          : state->Achieved()                       ? Learning::Learned
                                                                    : Learning::InProgress);
    _processRatioSprite->Object().SetActive(hasRatio);
    _processRatioLabel->Object().SetActive(hasRatio);
    if (hasRatio) {
        _processRatioSprite->SetFillAmount(state->Ratio);
        _processRatioLabel->SetText(T::Format("{0:P0}", state->Ratio));
    }
}

void SubjectItemWidget::RefreshNotification() {
    using Logic::Notification::Type;
    const LearningGuideSystem& guide = LearningGuideSystem::Instance();
    const auto* state = Subject ? guide.GetAchievementState(Subject->Id) : nullptr;
    const bool isImportant = state && state->CanReward;
    // A reward to collect lights the mark on any goal; a learnable skill lights it on the current
    // target alone. If both hold, the Important colour wins.
    const bool isOn =
        isImportant || (Subject && guide.TargetAdvice() == Subject && guide.HasLearnableSkillForCurrentTitle());
    _notification->Object().SetActive(isOn);
    _notification->SetColor(Logic::Notification::GetTypeColor(isImportant ? Type::Important : Type::Normal));
}

void SubCategoryItemWidget::SetSubCategory(const Yaml::AdviceSubCategory& subCategory) {
    _subjectItems.SetBase(_subjectItemWidget.Get());
    // Handlers are attached when the pool sets up a row, not when a goal is loaded, so they look
    // up the goal through the item at the time of the click.
    _subjectItems.Init(
        [this](SubjectItemWidget& item) { item.Clicked.Add(*this, [this, &item] { SubjectClicked(item); }); });
    _text->SetText(subCategory.name);
    _subjectItems.BeginLoad();
    for (const auto& advice : StatisticsSystem::Instance().Advices())
        if (advice->SubCategory() == subCategory.id)
            _subjectItems.GetNext()->SetSubject(*advice);
    _subjectItems.EndLoad();
    // Needs the final count, so it follows EndLoad. With a title of 40 and three rows of 60 the
    // height becomes 220, which is right only while Reposition below uses no spacing.
    Object().Get<engine::ui::Widget>()->SetHeight(_titleWidget->Height() +
                                                  _subjectItems.Count() * _subjectItemWidget->Widget()->Height());
    // The anchors are updated after the height has changed, so that they are worked out from the
    // new size.
    UIUtility::UpdateAnchors(&Object());
    _subjectItems.Reposition({0, -1, 0}, 0);
}

void SubCategoryItemWidget::Refresh() {
    for (SubjectItemWidget* item : _subjectItems)
        item->RefreshAchievedInfo();
}

void SubCategoryItemWidget::RefreshNotification() {
    for (SubjectItemWidget* item : _subjectItems)
        item->RefreshNotification();
}

bool SubCategoryItemWidget::RefreshSelectedStates(const Advice* subject) {
    bool isHere = false;
    for (SubjectItemWidget* item : _subjectItems) {
        // The loop runs to the end even after a match, because the other rows have to lose their
        // selection. A null subject deselects them all and the result is false.
        item->SetSelected(subject && item->Subject == subject);
        isHere |= item->Selected();
    }
    return isHere;
}
