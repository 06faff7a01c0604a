/*
 * Runs the window for crafting and building, where signals join the categories, the list and the
 * detail panel. A rebuild goes from ResetCategories through Refresh to OnCategorySelected, which
 * fills the list and restores the remembered entry; that selection raises OnRecipeSelected, which
 * redraws the details. SelectedCategoryId and _lastSelected carry the choices across rebuilds, and
 * _selectedWorkbench narrows what is valid while the window is open for one workbench. Confirming
 * leads to MakeBuilding or to MakeItem, which may send the player to a workbench first.
 */
#include "crafting/browser/RecipeSelectorGroup.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "buildings/BuildGridGroup.h"
#include "crafting/browser/CategoryListWidget.h"
#include "crafting/browser/RecipeInfoWidget.h"
#include "crafting/making/CraftGroup.h"
#include "engine/objects/ReflectComponent.h"
#include "input/InputSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "menus/MenuListGroup.h"
#include "player/EntityRef.h"
#include "player/PlayerController.h"
#include "progression/skills/SkillGroup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/RectLayout.h"

REFLECT_COMPONENT(RecipeSelectorGroup, UIBase,
                  FIELDS(_categoryListWidget, _recipeListWidget, _titleWidget, _recipeInfo, _infoArea, _noSelect,
                         _areas),
                  CALLS())

using Crafting::CategoryItem;
using Crafting::CategoryItemPtr;
using Crafting::CategoryPtr;
using InteractionData::Interaction;
using L10N::T;

namespace {

// The key in _lastSelected for the view of all categories, whose own id is empty.
constexpr std::string_view EntireCategory = "entire_category";

std::string TitleOf(const CategoryItem& item) {
    std::string key;
    if (const auto* recipe = dynamic_cast<const Crafting::Recipe*>(&item))
        key = recipe->Subcategory;
    else if (const auto* blueprint = dynamic_cast<const Building::Blueprint*>(&item))
        key = blueprint->SubCategory;
    if (key.empty())
        key = item.Category;
    return key.empty() ? std::string(T::_("알수없음")) : Crafting::Category::GetLocalizedName(key);
}

// Titles are compared as shown, so two keys with the same localized name share a list. The next
// call may grow the vector and invalidate the reference; use it at once.
RecipeSubList& SubListOf(std::vector<RecipeSubList>& lists, const std::string& title, bool inEntireCategory) {
    const auto known = std::ranges::find(lists, title, &RecipeSubList::Title);
    return known != lists.end() ? *known : lists.emplace_back(RecipeSubList{title, false, inEntireCategory, {}});
}
}

void RecipeSelectorGroup::OnFirstFrame() {
    _titleWidget->SetTitle(T::_("제작/건설"));
    _recipeInfo->Hide();
    _categoryListWidget->CategorySelected.Add(*this, &RecipeSelectorGroup::OnCategorySelected);
    _recipeListWidget->RecipeSelected.Add(*this, &RecipeSelectorGroup::OnRecipeSelected);
    _recipeInfo->BuildSizeChanged.Add(*this, [this] { RefreshDetailPanel(false); });
    _recipeInfo->Confirmed.Add(*this, &RecipeSelectorGroup::OnConfirm);
    _recipeInfo->LikeButtonClicked.Add(*this, &RecipeSelectorGroup::OnLike);

    auto& recipes = RecipeSystem::Instance();
    _notification.AddChild(recipes.RecipeContainer());
    _notification.AddChild(recipes.BlueprintContainer());
    // An update can change which categories have anything to offer, so they are rebuilt; a change
    // of the inventory merely needs the lists filled again. While closed both are ignored, because
    // OpenSucceeded rebuilds them.
    recipes.RecipeItemsUpdated.Add(*this, [this](RecipeType) {
        if (IsOpened())
            ResetCategories(false);
    });
    InventorySystem::Instance().PlayerInventoryUpdated.Add(*this, [this] {
        if (IsOpened())
            Refresh(false);
    });
    // The handler may outlive the window, so it holds a Ref and tests it. Targets that aren't an
    // Artifact are passed over.
    for (const Interaction verb : {Interaction::Craft, Interaction::OpenWorkbench})
        InteractionSystem::Instance().AddInteractionHandler(
            verb, [self = engine::Ref<RecipeSelectorGroup>(this)](const InteractionObject& target) {
                if (auto* workbench = dynamic_cast<Artifact*>(target.ImmovableTarget()); self && workbench)
                    self->Open(*workbench);
            });
    InputSystem::Instance().On(InputCommand::Recipe, *this, [this] { IsOpened() ? Close() : Open(); });
    OnOpenSucceed.Add(*this, &RecipeSelectorGroup::OpenSucceeded);
    OnCloseSucceed.Add(*this, [this] {
        _recipeInfo->Hide();
        // Forgotten on closing, so that the next opening without a workbench isn't filtered by
        // this one.
        _selectedWorkbench = nullptr;
    });
}

// --- Opening

void RecipeSelectorGroup::Open(RecipeType type, std::string_view id) {
    const CategoryItemPtr item = RecipeSystem::Instance().GetCategoryItem(type, id);
    if (!item)
        return ForceClose();
    // Planted as if the player had chosen it: the next rebuild reads both, then selects the entry
    // and scrolls to it.
    SelectedCategoryId = item->Category;
    _lastSelected[item->Category] = {item->Id, false};
    // Asked before Open changes the answer. A window that opens is filled by OpenSucceeded; one
    // already open has to be refreshed here.
    const bool wasOpen = IsOpened();
    Open();  // or to the front again, from behind the window where the link stood
    if (wasOpen)
        Refresh(true);
}

void RecipeSelectorGroup::Open(Artifact& workbench) {
    _selectedWorkbench = &workbench;
    Open();
}

// The order matters: the search text is cleared and the near workbenches are looked up before
// ResetCategories lists the entries and draws the details, which use both.
void RecipeSelectorGroup::OpenSucceeded() {
    LayOut(_recipeListWidget->SelectedItem() != nullptr);
    _recipeListWidget->ClearSearchText();
    RecipeSystem::Instance().RefreshNearWorkbenches(_selectedWorkbench);
    ResetCategories(true);
}

void RecipeSelectorGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (!IsOpened())
        return;
    LayOut(_recipeListWidget->SelectedItem() != nullptr);
    Refresh(false);
    if (const auto& selected = _recipeListWidget->SelectedRecipe())
        _recipeListWidget->ScrollToRecipe(*selected, true);
}

void RecipeSelectorGroup::AddUriMethods(UriMethods& methods) {
    UIBase::AddUriMethods(methods);
    methods.Add("Crafting", *this, &RecipeSelectorGroup::RecipeUri);
    methods.Add("Building", *this, &RecipeSelectorGroup::BlueprintUri);
    methods.Add("", *this, &RecipeSelectorGroup::RecipeOrBlueprintUri);
}

void RecipeSelectorGroup::OpenRecipeSelectorOrSkillUI(RecipeType type, std::string_view id) {
    const auto& recipes = RecipeSystem::Instance();
    // Without a type, an id known as a recipe is taken as one, and anything else as a building.
    if (type == RecipeType::None)
        type = recipes.GetRecipe(id) ? RecipeType::Crafting : RecipeType::Building;
    const CategoryItemPtr item = recipes.GetCategoryItem(type, id);
    TooltipBase::CloseAll();  // a link in one of them may have led here
    if (item && item->Available) {
        if (auto* browser = UIManager::FindScript<RecipeSelectorGroup>())
            browser->Open(type, id);
        return;
    }
    // Reached when the item is unknown or not available. Casting a null pointer gives null, so an
    // unknown id, like an item without a skill, opens nothing.
    const Logic::Skill::Node* skill = nullptr;
    if (const auto* recipe = dynamic_cast<const Crafting::Recipe*>(item.get()))
        skill = recipe->GetOwnerSkill();
    else if (const auto* blueprint = dynamic_cast<const Building::Blueprint*>(item.get()))
        skill = blueprint->GetOwnerSkill();
    if (auto* skills = skill ? UIManager::FindScript<UI::Skill::SkillGroup>() : nullptr)
        skills->Open(skill);
}

// --- Categories

// At a workbench, only what can be made there.
bool RecipeSelectorGroup::IsValid(const CategoryItem& item) const {
    // Availability is required in either case. Blueprints fail the cast, so at a workbench none of
    // them is valid.
    if (!item.Available || !_selectedWorkbench)
        return item.Available;
    const auto* recipe = dynamic_cast<const Crafting::Recipe*>(&item);
    return recipe && recipe->IsValidWorkbench(_selectedWorkbench);
}

void RecipeSelectorGroup::ResetCategories(bool scrollToSelected) {
    auto& recipes = RecipeSystem::Instance();
    // A category with no valid item is left out. The result serves the category list and also
    // MakeSubLists when all categories are shown.
    _validCategories.clear();
    const auto add = [this](const auto& categories) {
        for (const auto& category : categories)
            if (std::ranges::any_of(category->Items, [this](const auto& item) { return IsValid(*item); }))
                _validCategories.push_back(category);
    };
    add(recipes.RecipeContainer().Categories());
    add(recipes.BlueprintContainer().Categories());
    _categoryListWidget->ResetCategories(_validCategories);
    Refresh(scrollToSelected);
}

void RecipeSelectorGroup::Refresh(bool scrollToSelected) {
    // Has to be set before SelectCategory, whose signal leads to OnCategorySelected, where it is
    // used up. Refresh counts on that signal even if the category was selected already.
    _scrollToLastSelectedRecipe = scrollToSelected;
    // A category that has nothing for the player now gives way to all of them.
    if (!_categoryListWidget->SelectCategory(SelectedCategoryId))
        _categoryListWidget->SelectCategory({});
}

std::vector<RecipeSubList> RecipeSelectorGroup::MakeSubLists(const CategoryPtr& only) const {
    std::vector<RecipeSubList> lists;
    RecipeSubList favorites{std::string(T::_("즐겨찾기")), true, true, {}};
    for (const CategoryPtr& category : only ? std::vector{only} : _validCategories)
        for (int i = 0; i < category->ItemCount(); ++i) {
            const CategoryItemPtr item = category->GetItem(i);
            if (!IsValid(*item))
                continue;
            SubListOf(lists, TitleOf(*item), !only).Items.push_back(item);
            if (item->Like)
                favorites.Items.push_back(item);
        }
    // Appended after the loop, so that SubListOf can't find it by its title and put other items
    // in. For a single category the favourites gathered above are dropped.
    if (!only && !favorites.Items.empty())
        lists.push_back(std::move(favorites));
    return lists;
}

void RecipeSelectorGroup::OnCategorySelected() {
    const CategoryPtr& category = _categoryListWidget->SelectedCategory();
    const std::string id = category ? category->Id : std::string();
    bool scrolls = std::exchange(_scrollToLastSelectedRecipe, false);
    // `|=` evaluates its right side even if scrolls is already true, and it must: the exchange
    // also stores the new id, under which OnRecipeSelected files the choice. A short-circuiting
    // `||` could leave the old one.
    scrolls |= std::exchange(SelectedCategoryId, id) != id;
    _recipeListWidget->SetRecipes(MakeSubLists(category), scrolls);

    std::optional<SelectInfo> last;
    if (const auto known = _lastSelected.find(category ? id : EntireCategory); known != _lastSelected.end())
        last = known->second;
    // Entering the view of all keeps a remembered entry if it was picked among the favourites.
    // Otherwise nothing is selected, and OnRecipeSelected then erases the memory for this view.
    if (scrolls && !category && last && !last->InFavorites)
        last.reset();  // the long list begins at its top
    const auto isShown = [&] { return _recipeListWidget->GetCategoryItem(last) != nullptr; };
    // It works the other way round as well: an item picked among the favourites and then unmarked
    // is looked for under its own title, so its details stay open.
    if (!scrolls && last && !isShown())
        last->InFavorites = !last->InFavorites;  // where it has just been marked, a search lists it there alone
    if (_recipeListWidget->SelectRecipe(last) && scrolls)
        _recipeListWidget->ScrollToRecipe(*last, true);
}

// On an upright screen, the list has all the room until something is chosen.
void RecipeSelectorGroup::LayOut(bool isShown) {
    _infoArea->Object().SetActive(isShown || !UIManager::IsPortrait);
    _areas->UpdateLayout();
    UIUtility::UpdateAnchors(&_areas->Object());
}

// --- One of them

void RecipeSelectorGroup::OnRecipeSelected() {
    const auto& selected = _recipeListWidget->SelectedRecipe();
    const std::string id = selected ? selected->Id : std::string();
    // Compares ids alone, so going from an item among the favourites to the same one under its
    // title doesn't reset the panel.
    const bool isOther = std::exchange(SelectedRecipeId, id) != id;
    RefreshDetailPanel(isOther);
    const std::string key = SelectedCategoryId.empty() ? std::string(EntireCategory) : SelectedCategoryId;
    if (selected)
        _lastSelected[key] = *selected;
    else
        _lastSelected.erase(key);
}

void RecipeSelectorGroup::RefreshDetailPanel(bool reset) {
    const CategoryItemPtr item = _recipeListWidget->SelectedItem();
    // On an upright screen the area opens and closes with the selection. That changes the room of
    // the list, so the selected entry is scrolled to again after the layout.
    if (UIManager::IsPortrait && _infoArea->Object().IsActive() != (item != nullptr)) {
        LayOut(item != nullptr);
        if (item)
            _recipeListWidget->ScrollToRecipe(*_recipeListWidget->SelectedRecipe(), true);
    }
    const bool isShown = item && _recipeInfo->Show(*item, reset);
    _noSelect->SetActive(!isShown);
    if (!isShown)
        _recipeInfo->Hide();
}

void RecipeSelectorGroup::OnLike() {
    const CategoryItemPtr item = _recipeListWidget->SelectedItem();
    if (!item)
        return;
    const bool like = !item->Like;
    // Holds its values by copy, since it may be called after this method has returned. Unmarking
    // gives no message.
    const auto tell = [like, name = item->Name] {
        if (like)
            UIManager::SystemMsg(T::_("<em>{0}</em>{0:-이} 즐겨찾기에 추가되었습니다.", name), 3);
    };
    auto& recipes = RecipeSystem::Instance();
    if (RecipeSystem::TypeOf(*item) == RecipeType::Building)
        recipes.LikeBlueprint(item->Id, like, tell);
    else
        recipes.LikeRecipe(item->Id, like, tell);
}

void RecipeSelectorGroup::OnConfirm() {
    const CategoryItemPtr item = _recipeListWidget->SelectedItem();
    if (!item)
        return;
    const RecipeType type = RecipeSystem::TypeOf(*item);
    // Leaves a shortcut in the menu. Its action keeps type and id and not the item, so
    // QuickOpenCraftingUI looks it up anew.
    if (auto* menu = UIManager::FindScript<MenuListGroup>())
        menu->SetLastOpenUI([&](ItemIconTex& picture) { RecipeSystem::ShowIcon(picture, *item); },
                            [self = engine::Ref<RecipeSelectorGroup>(this), type, id = item->Id] {
                                if (self)
                                    self->QuickOpenCraftingUI(type, id);
                            });
    if (type == RecipeType::Building)
        MakeBuilding(std::static_pointer_cast<Building::Blueprint>(item));
    else
        MakeItem(std::static_pointer_cast<Crafting::Recipe>(item), false);
}

void RecipeSelectorGroup::QuickOpenCraftingUI(RecipeType type, std::string_view id) {
    auto& recipes = RecipeSystem::Instance();
    // The shortcut may run while the window is closed, without OpenSucceeded having looked up the
    // workbenches, so it is done here before MakeItem asks for the nearest.
    recipes.RefreshNearWorkbenches(nullptr);
    if (const auto recipe = type == RecipeType::Crafting ? recipes.GetRecipe(id) : nullptr)
        MakeItem(recipe, true);
    else if (const auto blueprint = type == RecipeType::Building ? recipes.GetBlueprint(id) : nullptr)
        MakeBuilding(blueprint);
}

// Goes to the workbench first, when one is needed.
void RecipeSelectorGroup::MakeItem(const Crafting::RecipePtr& recipe, bool quickFill) {
    auto* making = UIManager::FindScript<CraftGroup>();
    if (!making)
        return;
    if (!recipe->HasRequiredWorkbench()) {
        making->Open(recipe, nullptr, quickFill);
        return;
    }
    Artifact* workbench = RecipeSystem::Instance().FindNearestAvailableWorkbench(*recipe);
    // The workbench the window was opened for outranks the nearest one. If the recipe doesn't fit
    // it, none is used and the message appears, even with a suitable one near.
    if (_selectedWorkbench)
        workbench = recipe->IsValidWorkbench(_selectedWorkbench) ? _selectedWorkbench.Get() : nullptr;
    auto* player = PlayerController::Instance();
    if (!workbench || !player)
        return UIManager::SystemMsg(T::_("주변에 제작대가 필요합니다.\n<alert>{0}</alert>",
                                         Logic::Item::Util::LocalizedTagRequiredMsg(recipe->AllowedWorkbench, true)),
                                    3);
    CloseAllUI();
    // Measured by the longer side: a workbench of 3 by 2 gives (3 + 0.5) * 100 = 350.
    const float reach = (static_cast<float>(std::max(workbench->Size.x, workbench->Size.y)) + 0.5f) * 100;
    // Crafting opens from the callback. It holds a Ref to the window and an EntityRef to the
    // workbench, because either may be gone by the time the player arrives.
    player->MoveToPosition(
        workbench->InteractionPosition(),
        [making = engine::Ref<CraftGroup>(making), recipe, workbench = EntityRef<Artifact>(workbench), quickFill] {
            if (making)
                making->Open(recipe, workbench, quickFill);
        },
        reach);
}

void RecipeSelectorGroup::MakeBuilding(const std::shared_ptr<Building::Blueprint>& blueprint) {
    // The selectors of the panel count for blueprints of variable size; others keep their own.
    if (auto* places = UIManager::FindScript<BuildGridGroup>())
        places->Open(blueprint, blueprint->IsSizeVariable ? _recipeInfo->Size() : blueprint->Size);
}

// --- For the guide

void RecipeSelectorGroup::ScrollToRecipe(RecipeType type, std::string_view id, bool instant) {
    const CategoryItemPtr item = RecipeSystem::Instance().GetCategoryItem(type, id);
    // Does nothing unless the item's own category is the selected one. The entry under its title
    // is meant, not the one among the favourites.
    if (item && item->Category == SelectedCategoryId)
        _recipeListWidget->ScrollToRecipe({item->Id, false}, instant);
}

void RecipeSelectorGroup::ScrollToCategory(std::string_view id) {
    _categoryListWidget->Reveal(id);
}

engine::SceneObject* RecipeSelectorGroup::FindCategoryTransform(std::string_view categoryId) const {
    return _categoryListWidget->FindCategory(categoryId);
}

engine::SceneObject* RecipeSelectorGroup::FindRecipeTransform(std::string_view recipeId) const {
    const RecipeItemWidget* row = _recipeListWidget->FindRecipe(recipeId);
    return row ? &row->Object() : nullptr;
}

engine::SceneObject* RecipeSelectorGroup::GetCraftButtonTransform() const {
    return _recipeInfo->GetButtonTransform();
}
