/*
 * Declares the learning guide window, which other screens can reach in three ways: by selecting a
 * subject, by calling the static popup helpers, which need no window instance, or by asking for
 * the look of a learning state. It keeps the selected category as a plain pointer to data owned by
 * the statistics system, and offers one notification that sums up its tabs.
 */
#pragma once

#include <vector>

#include "progression/skills/LearningTag.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace Logic::LearningGuide {
class Advice;
class AdviceCategory;
}
namespace UI::Control {
class IconTabList;
}
class KScrollView;
class LessonListWidget;
class SubjectDetailWidget;
class SubjectItemWidget;
class SubjectTitleWidget;

// The window of the learning guide: goals by category, and the skills that lead to the picked one.
class LearningGuideGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    using Advice = Logic::LearningGuide::Advice;

    std::string_view UriAttribute() const override { return "LearningGuide"; }

    void Open() override;
    void SelectSubject(const Advice* subject, bool moveTo);  // null leaves the picked one shown

    static void ShowHintPopup(const Advice& subject);
    static void ShowRewardPopupWidget(const Advice& subject, bool isRewarded);  // receives it, or only shows it
    void CloseAndRedirectToSkillNode(const Logic::Skill::Node& skillNode);

    // Gives null for a state without an option, so callers must check.
    const UI::Skill::LearningTagOption* GetLearningTagOption(Logic::LearningGuide::Learning state) const;
    // Hands out the member itself, so a holder of the reference sees later refreshes.
    Logic::Notification::Notification& GetNotification() override { return _notification; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(LearningGuideGroup)

private:
    using AdviceCategory = Logic::LearningGuide::AdviceCategory;

    // Ignores null and the category that is already selected.
    void SetSelectedCategory(const AdviceCategory* category);
    void FillSubCategories();
    void OnSubjectClicked(const SubjectItemWidget& item);
    void OnTargetChanged();
    void RefreshAchievements();
    void RefreshNotification();

    engine::Ref<UI::Control::IconTabList> _categoryList;
    engine::Ref<KScrollView> _subCategoryList;  // its nodes are SubCategoryItemWidgets
    engine::Ref<SubjectTitleWidget> _subjectTitleWidget;
    engine::Ref<SubjectDetailWidget> _subjectDetailWidget;
    engine::Ref<LessonListWidget> _lessonListWidget;
    std::vector<UI::Skill::LearningTagOption> _learningTagOptions;

    // Not owned. Open sets it to null to force a refill, and FillSubCategories dereferences it, so
    // it must be set before that call.
    const AdviceCategory* _selectedCategory = nullptr;
    const Advice* _subject = nullptr;
    // The type given here lasts only until the first RefreshNotification, which OnFirstFrame
    // calls.
    Logic::Notification::Toggle _notification{Logic::Notification::Type::Important};
};
