/*
 * Fills two lists from the same category data: a grid of main categories behind two fixed entries,
 * and a scroll list with the subcategories of one main category. Clicks leave both as signals in
 * which a null pointer stands for everything. A click in the grid sets no highlight here, as that
 * waits for SelectCategory, while the subcategory list moves its own highlight before it signals.
 * The pointers sent out lead into the vector behind Categories(), so they hold only while that
 * vector stays unchanged.
 */
#include "market/MarketCategories.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "market/MarketSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/RectLayout.h"
#include "uikit/scroll/KGridScrollView.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;

namespace UI::Market {

REFLECT_COMPONENT(CategoryNodeWidget, SelectableWidget, FIELDS(_name, _icon), CALLS())
REFLECT_COMPONENT(MarketCategoriesWidget, engine::Component,
                  FIELDS(_categories, _viewAllText, _viewAllIcon, _searchText, _searchIcon), CALLS())
REFLECT_COMPONENT(MarketSubCatecoriesWidget, engine::Component, FIELDS(_titleWidget, _titleText, _scrollView, _noData),
                  CALLS())

namespace {
// Grid positions: the fixed entries take nodes 0 and 1, so FirstCategoryNode is also the number of
// nodes to add to the category count.
enum { ViewAllNode, SearchNode, FirstCategoryNode };

const std::vector<Category>& Categories() {
    return MarketSystem::Instance().CategoryYamlData();
}
}

void CategoryNodeWidget::Set(std::string_view name, std::string_view icon) {
    _name->SetText(name);
    if (_icon)
        _icon->SetSpriteName(icon);
}

void MarketCategoriesWidget::Init() {
    // OnEnable calls this each time. With no categories yet it returns before _isInit is set, so a
    // later call tries again; once filled, the flag keeps the click handlers from being added
    // twice.
    if (_isInit || Categories().empty())
        return;
    _isInit = true;
    auto& nodes = _categories->Nodes();
    nodes.Set(static_cast<int>(Categories().size()) + FirstCategoryNode);
    for (int i = 0; i < nodes.Count(); ++i)
        nodes.Get<CategoryNodeWidget>(i)->Clicked.Add(*this, [this, i] { OnClickCategory(i); });
    nodes.Get<CategoryNodeWidget>(ViewAllNode)->Set(T::_(_viewAllText), _viewAllIcon);
    nodes.Get<CategoryNodeWidget>(SearchNode)->Set(T::_(_searchText), _searchIcon);
    int node = FirstCategoryNode;
    for (const Category& category : Categories())
        nodes.Get<CategoryNodeWidget>(node++)->Set(category.MainCategory.Name(), category.MainCategory.Icon());
    _categories->ResetPosition();
}

void MarketCategoriesWidget::SelectCategory(const Category::Main* category) {
    if (!_isInit)
        return;
    int node = FirstCategoryNode;
    // Walks the categories in the order in which Init placed them, which keeps node and category
    // in step. Null clears the highlight of all categories; the two fixed entries are not touched.
    for (const Category& known : Categories())
        _categories->Nodes().Get<CategoryNodeWidget>(node++)->SetSelected(category &&
                                                                          known.MainCategory.Id == category->Id);
}

// Turns the grid position back into a category: node 5 gives Categories()[3].
void MarketCategoriesWidget::OnClickCategory(int node) {
    if (node == SearchNode)
        SearchSelected();
    else if (node == ViewAllNode)
        MainCategorySelected(nullptr);
    else
        MainCategorySelected(&Categories()[static_cast<std::size_t>(node - FirstCategoryNode)].MainCategory);
}

engine::ui::Widget* MarketSubCatecoriesWidget::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

// In an upright screen the shelves have all the room until one is chosen.
void MarketSubCatecoriesWidget::TakeRoom(bool isChosen) {
    const bool isNeeded = isChosen || !UIManager::IsPortrait;
    // Without a change of visibility the parent's layout need not be worked out again.
    if (Object().OwnActive() == isNeeded)
        return;
    Object().SetActive(isNeeded);
    if (auto* page = Object().Parent()->Get<RectLayoutComponent>())
        page->UpdateLayout();
    UIUtility::UpdateAnchors(Object().Parent());
}

void MarketSubCatecoriesWidget::Deactivate() {
    TakeRoom(false);
    _titleWidget->SetActive(false);
    _scrollView->Object().SetActive(false);
    _noData->SetActive(true);
}

void MarketSubCatecoriesWidget::SetCategory(const Category::Main* main, bool isSelected, const Category::Sub* current) {
    // A null main matches no category, so null and an unknown id both end in Deactivate.
    const auto category = std::ranges::find_if(
        Categories(), [main](const Category& known) { return main && known.MainCategory.Id == main->Id; });
    if (category == Categories().end())
        return Deactivate();
    TakeRoom(true);
    _titleWidget->SetActive(true);
    _scrollView->Object().SetActive(true);
    _noData->SetActive(false);
    _titleText->SetText(category->MainCategory.Name());
    _scrollView->Nodes().BeginLoad();
    // The entry for the whole category is highlighted only if a choice was made and it names no
    // subcategory. The public overload without a current one passes false, so nothing is
    // highlighted.
    AddNode(T::_("전체보기"), isSelected && !current, nullptr);
    for (const Category::Sub& sub : category->Subs)
        AddNode(sub.Name(), isSelected && current && current->Id == sub.Id, &sub);
    _scrollView->Nodes().EndLoad();
    _scrollView->Reposition(false, true);
}

void MarketSubCatecoriesWidget::AddNode(std::string_view name, bool isSelected, const Category::Sub* category) {
    // GetNext belongs between BeginLoad and EndLoad, so this may only be called from within
    // SetCategory's load.
    auto* node = _scrollView->Nodes().GetNext()->Get<CategoryNodeWidget>();
    node->Set(name);
    node->SetSelected(isSelected);
    // Set is used here and not Add, so that a node handed out again by a later load doesn't also
    // signal its former category.
    node->Clicked.Set([this, node, category] {
        for (const engine::SceneObject* other : _scrollView->Nodes())
            other->Get<CategoryNodeWidget>()->SetSelected(other == &node->Object());
        SubCategorySelected(category);
    });
}
}
