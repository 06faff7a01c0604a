/*
 * Lists what can be made under titles, with a search by name and a single selection.
 * RecipeListWidget holds the full sub-lists and passes those with a match to the scroll view,
 * whose nodes fill pooled rows. Filtered is run again with the same search text wherever an entry
 * is looked up, so positions and selection agree with what is listed. A click travels from the row
 * through its node to RefreshSelection, which stores the choice, marks the nodes and then signals
 * RecipeSelected.
 */
#include "crafting/browser/RecipeListWidget.h"

#include <algorithm>

#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextInput.h"
#include "progression/SeasonSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/TweenerPlayer.h"

REFLECT_COMPONENT(RecipeItemWidget, SelectableWidget, FIELDS(_nameLabel, _icon, _newIcon, _likeIcon, _seasonIcon),
                  CALLS())
REFLECT_COMPONENT(RecipeSubListWidget, engine::ui::Widget,
                  FIELDS(_titleWidget, _titleLabel, _recipesContainer, _recipeItemBase), CALLS())
REFLECT_COMPONENT(RecipeListWidget, engine::Component,
                  FIELDS(_inputFilter, _clearButton, _recipeScrollView, _recipeSubListWidgetBase, _recipeNoData),
                  CALLS())

using Crafting::CategoryItemPtr;
using L10N::T;

// --- An entry

void RecipeItemWidget::OnInit() {
    UnmuteClickSoundForSuppressed = true;
}

// What can't be made now can be looked at all the same.
void RecipeItemWidget::OnRefresh(State state) {
    // A dimmed entry still shows that it is pressed or selected, pressed taking precedence; with
    // neither it stays dim.
    if (state == State::Suppress)
        state = Pressed() ? State::Press : Selected() ? State::Select : state;
    SelectableWidget::OnRefresh(state);
}

void RecipeItemWidget::Set(const CategoryItemPtr& item) {
    // Rows are reused, so the old and new pointers are compared. The heart plays when the same
    // item has become liked since, not when a liked item moves into a reused row.
    const bool isSame = std::exchange(Item, item) == item;
    SetSuppressed(!RecipeSystem::Instance().CanCraftNow(*item));
    _nameLabel->SetText(item->Name);
    RecipeSystem::ShowIcon(*_icon, *item);
    engine::SceneObject& like = _likeIcon->Object();
    const bool isLikedAnew = isSame && item->Like && !like.OwnActive();
    like.SetActive(item->Like);
    if (isLikedAnew)
        _likeIcon->Play();
    _newIcon->Object().SetActive(item->GetNotification().On());
    Logic::Season::Util::SetIcon(_seasonIcon, item->Season, true);
}

// --- Those under one title

std::vector<CategoryItemPtr> RecipeSubList::Filtered(std::string_view searchText) const {
    if (searchText.empty())
        return Items;
    std::vector<CategoryItemPtr> found;
    // In a single category there is no list of favourites, so liked matches must stay under their
    // own title. Among all categories, a liked item that matches turns up in the favourites and
    // not a second time under its title.
    for (const CategoryItemPtr& item : Items)
        if ((!InEntireCategory || IsFavorites || !item->Like) &&
            Utils::Extensions::ContainsIgnoreCase(item->Name, searchText))
            found.push_back(item);
    return found;
}

int RecipeSubListWidget::WidgetCountPerLine() {
    return UIManager::IsPortrait ? 1 : 2;
}

void RecipeSubListWidget::OnCreate() {
    _recipes.SetBase(_recipeItemBase);
    _recipes.SetUseBase(true);
    _recipes.Init([this](RecipeItemWidget& row) {
        // The item and the list flag are read at the moment of the click, so a row that has been
        // filled anew reports what it shows now.
        row.Clicked.Add(*this, [this, &row] {
            if (row.Item)
                RecipeClicked({row.Item->Id, _isFavorites});
        });
    });
}

void RecipeSubListWidget::SetRecipes(int width, const RecipeSubList& subList, std::string_view searchText) {
    _isFavorites = subList.IsFavorites;
    _titleLabel->SetText(subList.Title);
    const int rowHeight = _recipeItemBase->Widget()->Height();
    const int perLine = WidgetCountPerLine();
    const std::vector<CategoryItemPtr> items = subList.Filtered(searchText);
    // Rounds up: 5 entries at 2 per line give (5 + 1) / 2 = 3 lines, and none give 0.
    const int lines = (static_cast<int>(items.size()) + perLine - 1) / perLine;
    SetDimensions(width, _titleWidget->Height() + lines * rowHeight);
    UIUtility::UpdateAnchors(&Object());
    _recipesContainer->SetDimensions(width, lines * rowHeight);

    std::vector<engine::ui::Widget*> rows;
    _recipes.BeginLoad();
    for (const CategoryItemPtr& item : items) {
        RecipeItemWidget& row = *_recipes.GetNext();
        row.Set(item);
        row.Widget()->SetWidth(width / perLine);
        rows.push_back(row.Widget());
    }
    _recipes.EndLoad();
    const engine::Rect area = _recipesContainer->LocalRect();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const int column = static_cast<int>(i) % perLine, line = static_cast<int>(i) / perLine;
        UIUtility::SetPosition(*rows[i],
                               {area.X + static_cast<float>(column * (width / perLine)),
                                area.Top() - static_cast<float>(line * rowHeight), 0},
                               {0, 1});
        UIUtility::UpdateAnchors(&rows[i]->Object());
    }
}

// Id and list must both match, so an item shown twice is marked just where it was picked. An empty
// selection unmarks the rows.
void RecipeSubListWidget::RefreshSelectState(const std::optional<SelectInfo>& selected) {
    for (RecipeItemWidget* row : _recipes)
        row->SetSelected(selected == SelectInfo{row->Item->Id, _isFavorites});
}

RecipeItemWidget* RecipeSubListWidget::FindRecipe(std::string_view id) const {
    for (RecipeItemWidget* row : _recipes)
        if (row->Item->Id == id)
            return row;
    return nullptr;
}

// The division comes first and drops the column: position 5 at 2 per line, with a title of 60 and
// rows of 100, gives 60 + 2 * 100 = 260. No filled rows are needed, so the base node can answer.
float RecipeSubListWidget::OffsetOf(int position) const {
    return static_cast<float>(_titleWidget->Height() +
                              position / WidgetCountPerLine() * _recipeItemBase->Widget()->Height());
}

// --- The list

void RecipeListWidget::OnCreate() {
    _recipeView = &_recipeScrollView->Initialize<RecipeSubList, RecipeSubListWidget>(
        [this](RecipeSubListWidget& node, const RecipeSubList& subList) {
            node.SetRecipes(static_cast<int>(_recipeScrollView->ViewBreadth()), subList, _searchText);
            // A node may have shown another sub-list before, so its marks are set again once the
            // rows are filled.
            node.RefreshSelectState(_selected);
        },
        [this](RecipeSubListWidget& node) {
            node.RecipeClicked.Add(*this, [this](const SelectInfo& info) { RefreshSelection(info); });
        });
    _recipeNoData->Object().SetActive(false);
    _inputFilter->SetPlaceholder(T::_("이름 검색"));
    _inputFilter->Submitted.Add(*this, &RecipeListWidget::OnSearch);
    _inputFilter->Changed.Add(*this, [this] { _clearButton->Object().SetActive(!_inputFilter->Value().empty()); });
    _clearButton->Clicked.Add(*this, [this] {
        ClearSearchText();
        OnSearch();
    });
    ClearSearchText();
}

// Leaves the list as drawn; the caller has to list again, as OnSearch and
// RecipeSelectorGroup::OpenSucceeded do.
void RecipeListWidget::ClearSearchText() {
    _inputFilter->SetValue({});
    _searchText.clear();
    _clearButton->Object().SetActive(false);
}

// Typing alone doesn't filter; the text counts once submitted. The selection is checked after the
// refresh, because SelectedItem searches what is listed, and is dropped if the search hides it.
void RecipeListWidget::OnSearch() {
    _searchText = Utils::Extensions::Trim(_inputFilter->Value());
    RefreshRecipeItems(true);
    if (!SelectedItem())
        RefreshSelection({});
}

void RecipeListWidget::SetRecipes(std::vector<RecipeSubList> subLists, bool resetPosition) {
    _subLists = std::move(subLists);
    std::ranges::stable_sort(_subLists, [](const RecipeSubList& a, const RecipeSubList& b) {
        return a.IsFavorites != b.IsFavorites ? a.IsFavorites : a.Title < b.Title;
    });
    _selected.reset();
    RefreshRecipeItems(resetPosition);
}

void RecipeListWidget::RefreshRecipeItems(bool resetPosition) {
    std::vector<RecipeSubList> shown;
    std::ranges::copy_if(_subLists, std::back_inserter(shown),
                         [&](const RecipeSubList& subList) { return !subList.Filtered(_searchText).empty(); });
    _recipeNoData->Object().SetActive(shown.empty());
    _recipeNoData->SetText(_searchText.empty() ? T::_("도안이 없습니다") : T::_("검색 결과가 없습니다"));
    _recipeView->SetList(std::move(shown));
    if (resetPosition)
        _recipeScrollView->MoveTo(0, true);
}

// Searches the lists handed to the scroll view, filtered anew because each still holds all its
// items. An item no longer liked isn't found with InFavorites set, though it may be without.
CategoryItemPtr RecipeListWidget::GetCategoryItem(const std::optional<SelectInfo>& info) const {
    if (info)
        for (const RecipeSubList& subList : _recipeView->Items())
            if (subList.IsFavorites == info->InFavorites)
                for (const CategoryItemPtr& item : subList.Filtered(_searchText))
                    if (item->Id == info->Id)
                        return item;
    return nullptr;
}

bool RecipeListWidget::SelectRecipe(const std::optional<SelectInfo>& info) {
    const bool isShown = GetCategoryItem(info) != nullptr;
    RefreshSelection(isShown ? info : std::nullopt);
    return isShown;
}

// The choice is stored before the signal, as listeners read it back through SelectedRecipe. Nodes
// that are filled later take their marks from it too.
void RecipeListWidget::RefreshSelection(const std::optional<SelectInfo>& info) {
    _selected = info;
    for (RecipeSubListWidget* node : _recipeView->List())
        node->RefreshSelectState(_selected);
    RecipeSelected();
}

// Adds the node's offset and the row's offset within it: 800 + 260 - 40 moves to 1020. An entry
// that isn't listed moves nothing.
void RecipeListWidget::ScrollToRecipe(const SelectInfo& info, bool instant) {
    const auto& shown = _recipeView->Items();
    for (std::size_t i = 0; i < shown.size(); ++i) {
        const auto items = shown[i].Filtered(_searchText);
        const auto found =
            std::ranges::find_if(items, [&](const CategoryItemPtr& item) { return item->Id == info.Id; });
        if (shown[i].IsFavorites != info.InFavorites || found == items.end())
            continue;
        const float row = _recipeSubListWidgetBase->OffsetOf(static_cast<int>(found - items.begin()));
        constexpr float Above = 40;  // the end of what comes before is seen, too
        _recipeScrollView->MoveTo(_recipeView->GetNodeOffset(static_cast<int>(i)) + row - Above, instant);
        return;
    }
}

RecipeItemWidget* RecipeListWidget::FindRecipe(std::string_view id) const {
    for (const RecipeSubListWidget* node : _recipeView->List())
        if (RecipeItemWidget* row = node->FindRecipe(id))
            return row;
    return nullptr;
}
