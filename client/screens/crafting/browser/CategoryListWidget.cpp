/*
 * Shows recipe categories as a list of tabs and tells listeners when one is selected. A tab and
 * its category share one index, and index 0 is a null entry that stands for all categories. Taps
 * and SelectCategory both end in Select, which also clears the notification of the category that
 * is left.
 */
#include "crafting/browser/CategoryListWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "text/T.h"
#include "uikit/IconMap.h"
#include "uikit/IconTabList.h"

REFLECT_COMPONENT(CategoryListWidget, engine::Component, FIELDS(_tabs), CALLS())

using L10N::T;

void CategoryListWidget::OnFirstFrame() {
    _tabs->Clicked.Add(*this, &CategoryListWidget::Select);
}

void CategoryListWidget::ResetCategories(std::vector<CategoryPtr> categories) {
    // The old categories may live on elsewhere, so their signals are disconnected before the list
    // is replaced.
    for (const CategoryPtr& category : _categories)
        if (category)
            category->GetNotification().Changed.Remove(*this);
    _categories = std::move(categories);
    _categories.insert(_categories.begin(), nullptr);
    _tabs->BeginLoad();
    for (const CategoryPtr& category : _categories) {
        if (!category) {
            _tabs->Add("icon_search_big", T::_("전체"));
            continue;
        }
        _tabs->Add(IconMap::Get(engine::Concat("#recipe_category_", category->Id), "icon_question"), category->Name);
        category->GetNotification().Changed.Add(*this, &CategoryListWidget::RefreshMarks);
    }
    _tabs->EndLoad();
    RefreshMarks();
}

void CategoryListWidget::RefreshMarks() {
    // Starts at 1, because the entry at 0 is null and has no notification.
    for (std::size_t i = 1; i < _categories.size(); ++i)
        _tabs->SetNotification(static_cast<int>(i), _categories[i]->GetNotification().On());
}

int CategoryListWidget::IndexOf(std::string_view id) const {
    // An empty id finds the null entry, so SelectCategory with an empty id selects the first tab.
    for (std::size_t i = 0; i < _categories.size(); ++i)
        if (_categories[i] ? _categories[i]->Id == id : id.empty())
            return static_cast<int>(i);
    return -1;
}

bool CategoryListWidget::SelectCategory(std::string_view id) {
    const int index = IndexOf(id);
    if (index >= 0)
        Select(index);
    return index >= 0;
}

// Whoever leaves a category has seen what is new in it.
void CategoryListWidget::Select(int index) {
    const CategoryPtr category = _categories[static_cast<std::size_t>(index)];
    // Selecting the same category again does not count as leaving it, so its mark stays.
    if (const CategoryPtr before = std::exchange(_selected, category); before && before != category)
        before->ClearNotification();
    _tabs->Select(index);
    CategorySelected();
}

void CategoryListWidget::Reveal(std::string_view id) {
    if (const int index = IndexOf(id); index >= 0)
        _tabs->Reveal(index);
}

engine::SceneObject* CategoryListWidget::FindCategory(std::string_view id) const {
    const int index = IndexOf(id);
    // Null when no category has this id.
    return index < 0 ? nullptr : &_tabs->Get(index)->Object();
}

void CategoryListWidget::OnDisable() {
    // Closing the list counts as leaving the selected category, though it stays selected.
    if (_selected)
        _selected->ClearNotification();
}
