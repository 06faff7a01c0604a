/*
 * Declares the window that ties the category page and the skill page together and lets other code
 * open it at a chosen place. Callers may ask for the window alone, for a node or for a category;
 * each way goes through the base opening and then sets the scroll and the selection that it needs.
 * The selected node and group are plain pointers filled by signals from the child widgets, and the
 * badge is offered through INotificationable.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/KUtility.h"
#include "engine/math/Vectors.h"
#include "progression/skills/CategoryWidget.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace Logic::Skill {
class Group;
class Node;
}
class KWidgetScrollView;
class UITitleWidget;

namespace UI::Skill {

class CategoryInfoWidget;
class InfoWidget;
class ListWidget;

// The window of skills. Its first page shows the categories and their research, the second one the skills of a category
// as trees.
class SkillGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    // Sent by each successful move to the second page, with the category it lists.
    engine::Signal<Shared::Skill::Category> SkillListPageShowed;

    void Open() override;
    // Null is allowed and opens the window without choosing anything.
    void Open(const Logic::Skill::Node* skillNode);
    void Open(Shared::Skill::Category category);

    // Needs a selected category; without one it does nothing.
    void MoveToSkillListPage(bool instant);
    void ScrollToSkill(std::string_view id, std::string_view subId, int level);
    CategoryWidget::Category SelectedCategory() const;
    // Neither pointer owns its target. Both become null when TryClose steps back to the
    // categories.
    const Logic::Skill::Node* SelectedSkillNode = nullptr;
    const Logic::Skill::Group* SelectedSkillGroup = nullptr;
    Logic::Notification::Notification& GetNotification() override { return _notification; }

    // What the guide's hand can point at; null while it is not there.
    engine::SceneObject* GetCategoryTransform(Shared::Skill::Category category) const;
    engine::SceneObject* GetCategoryInfoButtonTransform() const;
    engine::SceneObject* GetSkillListNodeTransform(std::string_view subCategory) const;
    engine::SceneObject* GetSkillNodeTransform(std::string_view id, std::string_view subId, int level) const;
    engine::SceneObject* GetLearnButtonTransform() const;
    engine::SceneObject* LearningGuideButton() const;

    std::string_view UriAttribute() const override { return "Skill"; }
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(SkillGroup)

protected:
    // Returns false when it has only stepped back a page and the window stays open.
    bool TryClose() override;
    void OnScreenResized() override;
    void DefaultUri() override;
    void AddUriMethods(UriMethods& methods) override;

private:
    void CategoryUri(std::string_view name);
    // Static because it reads everything from the systems, so the signal handlers need no window
    // for it.
    static void PlanResearchPush();
    void ListenToPages();
    void ResetOnOpen();
    void FitPages();
    void FitGuideButton();
    void ShowTitle();
    void ShowCategory(CategoryWidget::Category category);
    void OnUntrainSkill(const Logic::Skill::Node& node);
    void OnResearchReady(const Logic::Skill::Category& category);
    void DelayedReadyToCategoryResearch();
    void CountReadyCategories();
    void ShowGuideState();
    void OpenLearningGuide();

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<KWidgetScrollView> _mainScroll;
    engine::Ref<CategoryWidget> _skillCategory;
    engine::Ref<CategoryInfoWidget> _skillCategoryInfo;
    engine::Ref<ListWidget> _skillList;
    engine::Ref<InfoWidget> _skillInfo;
    engine::Ref<SelectableWidget> _guideButton;
    engine::Ref<engine::SceneObject> _guideNewTag;
    engine::Ref<engine::ui::Label> _guideMainInfoLabel;
    engine::Ref<engine::ui::Label> _guideSubInfoLabel;

    int _scrollIndex = -1;        // the page that is shown, or about to be
    // Written by FitPages and compared by OnFrame; a difference means that the pages still have
    // their old size.
    engine::Vec2 _fittedSize{0};  // of the pages
    // Gathers categories until the delayed function below empties it.
    std::vector<Shared::Skill::Category> _readyToResearchCategories;
    DelayedFunction _delayReadyToResearchCategoriesFunc{[this] { DelayedReadyToCategoryResearch(); }, 0.5f};
    // Holds the number from CountReadyCategories.
    Logic::Notification::Countable _notification;
};
}
