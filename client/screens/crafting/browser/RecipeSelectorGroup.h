#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "crafting/RecipeSystem.h"
#include "crafting/browser/RecipeListWidget.h"
#include "player/EntityRef.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

class CategoryListWidget;
class RecipeInfoWidget;
class RectLayoutComponent;
class UITitleWidget;

// All that the player can make: recipes and buildings by category, and what each takes. At a workbench it shows what
// can be made there. What he has picked in each category is picked again when he comes back to it.
class RecipeSelectorGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    using RecipeType = RecipeSystem::RecipeType;

    std::string SelectedCategoryId;  // empty for all
    std::string SelectedRecipeId;    // empty for none

    using UIBase::Open;
    void Open(RecipeType type, std::string_view id);  // shows it; closes when there is no such thing
    void Open(Artifact& workbench);

    // Without the window, as far as the player can go on at once.
    void QuickOpenCraftingUI(RecipeType type, std::string_view id);
    // The window, or the skill that teaches it; None looks for both kinds.
    static void OpenRecipeSelectorOrSkillUI(RecipeType type, std::string_view id);

    void ScrollToRecipe(RecipeType type, std::string_view id, bool instant);

    // What the guide's hand can point at; null while it is not there.
    void ScrollToCategory(std::string_view id);
    engine::SceneObject* FindCategoryTransform(std::string_view categoryId) const;
    engine::SceneObject* FindRecipeTransform(std::string_view recipeId) const;
    engine::SceneObject* GetCraftButtonTransform() const;

    Logic::Notification::Notification& GetNotification() override { return _notification; }
    std::string_view UriAttribute() const override { return "Recipe"; }
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(RecipeSelectorGroup)

protected:
    void AddUriMethods(UriMethods& methods) override;
    void OnScreenResized() override;

private:
    using SelectInfo = RecipeListWidget::SelectInfo;

    void OpenSucceeded();
    void ResetCategories(bool scrollToSelected);
    void Refresh(bool scrollToSelected);
    bool IsValid(const Crafting::CategoryItem& item) const;
    std::vector<RecipeSubList> MakeSubLists(const Crafting::CategoryPtr& only) const;
    void OnCategorySelected();
    void OnRecipeSelected();
    void RefreshDetailPanel(bool reset);
    void LayOut(bool isShown);  // whether there is something to describe
    void OnConfirm();
    void OnLike();
    void RecipeUri(std::string_view id) { OpenRecipeSelectorOrSkillUI(RecipeType::Crafting, id); }
    void BlueprintUri(std::string_view id) { OpenRecipeSelectorOrSkillUI(RecipeType::Building, id); }
    void RecipeOrBlueprintUri(std::string_view id) { OpenRecipeSelectorOrSkillUI(RecipeType::None, id); }

    void MakeItem(const Crafting::RecipePtr& recipe, bool quickFill);
    void MakeBuilding(const std::shared_ptr<Building::Blueprint>& blueprint);

    engine::Ref<CategoryListWidget> _categoryListWidget;
    engine::Ref<RecipeListWidget> _recipeListWidget;
    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<RecipeInfoWidget> _recipeInfo;
    engine::Ref<engine::ui::Widget> _infoArea;
    engine::Ref<engine::SceneObject> _noSelect;
    engine::Ref<RectLayoutComponent> _areas;

    Logic::Notification::Container _notification;
    std::vector<Crafting::CategoryPtr> _validCategories;
    std::map<std::string, SelectInfo, std::less<>> _lastSelected;  // by category
    EntityRef<Artifact> _selectedWorkbench;                        // null when the player is at none
    bool _scrollToLastSelectedRecipe = false;
};
