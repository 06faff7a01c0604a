/*
 * Runs the learning guide window, where a category tab leads to its subcategories, and a subject
 * picked there fills the title, detail and lesson panes. Open and a tab click go through
 * SetSelectedCategory, which fills the list and then picks a first subject through SelectSubject.
 * Events from the guide and skill systems end in RefreshAchievements or RefreshNotification, which
 * update the widgets in place instead of rebuilding them. The panes are touched only while the
 * window is open, but the notification is kept up to date also while it is closed.
 */
#include "progression/learning/LearningGuideGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "gamedata/Guide.h"
#include "progression/LearningGuideSystem.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/learning/LessonListWidget.h"
#include "progression/learning/SubjectInfoWidget.h"
#include "progression/learning/SubjectItemWidget.h"
#include "progression/rewards/CardNewsPopup.h"
#include "progression/rewards/ReceiveRewardsPopup.h"
#include "progression/skills/SkillGroup.h"
#include "text/T.h"
#include "ui/VisibleController.h"
#include "uikit/IconTabList.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/SimpleTextListPopup.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::LearningGuideSystem;

REFLECT_COMPONENT(LearningGuideGroup, UIBase,
                  FIELDS(_categoryList, _subCategoryList, _subjectTitleWidget, _subjectDetailWidget, _lessonListWidget,
                         _learningTagOptions),
                  CALLS())

void LearningGuideGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _categoryList->Clicked.Add(*this, [this](int index) {
        const auto& categories = StatisticsSystem::Instance().AdviceCategories();
        if (index >= 0 && index < static_cast<int>(categories.size()))
            SetSelectedCategory(categories[static_cast<std::size_t>(index)].get());
    });
    // The tap handler is hooked up in the node setup and not in FillSubCategories, which runs
    // again at each change of category.
    _subCategoryList->Nodes().Init([this](engine::SceneObject& node) {
        node.Get<SubCategoryItemWidget>()->SubjectClicked.Add(
            *this, [this](SubjectItemWidget& item) { OnSubjectClicked(item); });
    });
    LearningGuideSystem& guide = LearningGuideSystem::Instance();
    guide.AchievedInfoUpdated.Add(*this, &LearningGuideGroup::RefreshAchievements);
    guide.TargetAdviceUpdated.Add(*this, &LearningGuideGroup::OnTargetChanged);
    Logic::SkillSystem& skills = Logic::SkillSystem::Instance();
    skills.CategoryLevelChanged.Add(*this, [this](const Logic::Skill::Category&) { RefreshAchievements(); });
    skills.SkillListUpdated.Add(*this, [this] {
        if (IsOpened())
            _lessonListWidget->RefreshSkills();
        RefreshNotification();
    });
    if (auto* visibility = VisibleController())
        visibility->Changed.Add(*this, [](bool isVisible) {
            if (isVisible)
                LearningGuideSystem::Instance().UpdateAchievementInfo();
        });
    RefreshNotification();
}

void LearningGuideGroup::Open() {
    UIBase::Open();
    const StatisticsSystem& statistics = StatisticsSystem::Instance();
    const auto& categories = statistics.AdviceCategories();
    if (categories.empty())
        return;
    // The tabs are built once, at the first opening that finds categories. Later openings keep
    // them.
    if (_categoryList->ScrollView()->Nodes().Count() == 0) {
        _categoryList->BeginLoad();
        for (const auto& category : categories)
            _categoryList->Add(category->Icon(), category->Name());
        _categoryList->EndLoad();
    }
    const Advice* target = LearningGuideSystem::Instance().TargetAdvice();
    // Forgetting the old category gets past the early return in SetSelectedCategory, so that the
    // list is filled afresh even when the same category comes up again.
    _selectedCategory = nullptr;
    SetSelectedCategory(target ? statistics.GetAdviceCategory(target->Category()) : categories.front().get());
    // SetSelectedCategory has just picked the first subject of the category, so the target has to
    // be selected after it.
    if (target)
        SelectSubject(target, true);
    RefreshNotification();
    LearningGuideSystem::Instance().UpdateAchievementInfo();
}

void LearningGuideGroup::SetSelectedCategory(const AdviceCategory* category) {
    if (!category || _selectedCategory == category)
        return;
    // Set before the tab is selected: should Select raise Clicked, the nested call finds the same
    // category and returns.
    _selectedCategory = category;
    const StatisticsSystem& statistics = StatisticsSystem::Instance();
    const auto& categories = statistics.AdviceCategories();
    const auto found = std::ranges::find(categories, category, [](const auto& each) { return each.get(); });
    // The position in AdviceCategories is also the tab's index, because Open adds the tabs in that
    // order. The Clicked handler relies on the same match.
    _categoryList->Select(static_cast<int>(found - categories.begin()));
    FillSubCategories();
    // Needs the filled list, since SelectSubject walks its nodes to mark the subject and scroll to
    // it.
    SelectSubject(statistics.GetAdvice(*category, 0), true);
}

void LearningGuideGroup::FillSubCategories() {
    auto& nodes = _subCategoryList->Nodes();
    nodes.BeginLoad();
    for (const Yaml::AdviceSubCategory& subCategory : _selectedCategory->SubCategories())
        nodes.GetNext()->Get<SubCategoryItemWidget>()->SetSubCategory(subCategory);
    nodes.EndLoad();
    _subCategoryList->ResetPosition();
}

void LearningGuideGroup::OnSubjectClicked(const SubjectItemWidget& item) {
    // A tap on the selected item passes null, which takes the mark away but leaves the panes as
    // they are. The list does not scroll, as the item is already under the player's finger.
    SelectSubject(item.Selected() ? nullptr : item.Subject, false);
}

void LearningGuideGroup::SelectSubject(const Advice* subject, bool moveTo) {
    auto& nodes = _subCategoryList->Nodes();
    // RefreshSelectedStates stands before moveTo in the condition so that it runs for each node.
    // The other way round, a call without scrolling would leave old marks standing.
    for (int i = 0; i < nodes.Count(); ++i)
        if (nodes.Get<SubCategoryItemWidget>(i)->RefreshSelectedStates(subject) && moveTo)
            _subCategoryList->MoveToNode(i, true);
    if (!subject)
        return;
    _subject = subject;
    _subjectTitleWidget->SetSubject(*subject);
    _subjectDetailWidget->SetSubject(*subject);
    _lessonListWidget->SetSubject(*subject);
}

void LearningGuideGroup::OnTargetChanged() {
    const Advice* target = LearningGuideSystem::Instance().TargetAdvice();
    if (target && IsOpened()) {
        UIManager::SystemMsg(T::_("목표가 {0:으로} 설정되었습니다.", target->Name()), 3);
        ShowHintPopup(*target);
    }
    // Runs also when the target was cleared, because the lesson rows can be tapped only while
    // their subject is the target.
    RefreshAchievements();
}

void LearningGuideGroup::RefreshAchievements() {
    if (IsOpened()) {
        for (int i = 0; i < _subCategoryList->Nodes().Count(); ++i)
            _subCategoryList->Nodes().Get<SubCategoryItemWidget>(i)->Refresh();
        _subjectTitleWidget->RefreshAchievedInfo();
        _subjectTitleWidget->RefreshMode();
        _lessonListWidget->RefreshSkills();
    }
    RefreshNotification();
}

// The window is as urgent as its most urgent tab.
void LearningGuideGroup::RefreshNotification() {
    using Logic::Notification::Type;
    const StatisticsSystem& statistics = StatisticsSystem::Instance();
    const auto& categories = statistics.AdviceCategories();
    // There are no tabs before the first opening, so the count guards SetNotification. The loop
    // still visits each category, which lets the window's own notification work without them.
    const int tabs = _categoryList->ScrollView()->Nodes().Count();
    bool isAnyOn = false;
    Type highest = Type::Normal;
    for (std::size_t i = 0; i < categories.size(); ++i) {
        bool isOn = false;
        Type type = Type::Normal;
        statistics.GetAdviceCategoryNotification(categories[i]->Id(), isOn, type);
        if (static_cast<int>(i) < tabs)
            _categoryList->SetNotification(static_cast<int>(i), isOn, type);
        isAnyOn |= isOn;
        // A category that is off does not count: one off with Important and one on with Normal
        // give Normal. Taking the maximum relies on the values of Type rising with urgency.
        highest = isOn ? std::max(highest, type) : highest;
    }
    for (int i = 0; i < _subCategoryList->Nodes().Count(); ++i)
        _subCategoryList->Nodes().Get<SubCategoryItemWidget>(i)->RefreshNotification();
    _notification.BeginSetting();
    _notification.SetType(highest);
    _notification.SetOn(isAnyOn);
    _notification.EndSetting();
}

void LearningGuideGroup::ShowHintPopup(const Advice& subject) {
    // Card news is preferred. The plain list of hints appears only when there is no such popup or
    // it loads nothing for this subject.
    auto* cards = UIManager::Popup()->Tooltip<CardNewsPopup>();
    if (cards && cards->Load(subject.Id))
        return cards->Show();
    std::vector<std::string> hints;
    for (const Gettext& hint : subject.GetHints())
        hints.emplace_back(hint);
    if (auto* popup = UIManager::Popup()->Tooltip<SimpleTextListPopup>()) {
        popup->Set(subject.Name(), std::move(hints));
        popup->Show();
    }
}

void LearningGuideGroup::ShowRewardPopupWidget(const Advice& subject, bool isRewarded) {
    // Holds the subject by reference, so the subject must outlive the call that ReceiveReward
    // makes of it. The popup is looked up only when this runs, as the UI may have changed by then.
    const auto show = [&subject, isRewarded] {
        if (auto* popup = UIManager::Popup() ? UIManager::Popup()->FindTooltip<ReceiveRewardsPopup>() : nullptr)
            popup->ShowAdviceReward(subject, isRewarded);
    };
    if (isRewarded)
        LearningGuideSystem::Instance().ReceiveReward(subject.RewardTitleId(), show);
    else
        show();
}

void LearningGuideGroup::CloseAndRedirectToSkillNode(const Logic::Skill::Node& skillNode) {
    auto* skills = UIManager::FindScript<UI::Skill::SkillGroup>();
    if (!skills)
        return;
    // Soft opening is switched off for this one call and then put back, so that other callers find
    // the setting as it was.
    const bool wasSoft = skills->SoftOpen();
    skills->SetSoftOpen(false);
    skills->Open(&skillNode);
    skills->SetSoftOpen(wasSoft);
}

const UI::Skill::LearningTagOption* LearningGuideGroup::GetLearningTagOption(
    Logic::LearningGuide::Learning state) const {
    // The result points into _learningTagOptions and holds only as long as that vector is not
    // changed. Null means that no option has this state.
    const auto found = std::ranges::find(_learningTagOptions, state, &UI::Skill::LearningTagOption::State);
    return found == _learningTagOptions.end() ? nullptr : &*found;
}
