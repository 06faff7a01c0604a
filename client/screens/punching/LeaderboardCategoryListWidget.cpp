/*
 * Builds one tab per category and keeps the chosen category and the highlighted tab in step.
 * Choices from the tabs and calls from outside both go through Select, which announces only real
 * changes.
 */
#include "punching/LeaderboardCategoryListWidget.h"

#include "core/Enums.h"
#include "core/ListExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "text/T.h"
#include "uikit/IconTabList.h"

REFLECT_COMPONENT(LeaderboardCategoryListWidget, engine::Component, FIELDS((_tabList, Required), _categoryIcons),
                  CALLS())

void LeaderboardCategoryListWidget::Init() {
    if (std::exchange(_initialized, true))
        return;
    _tabList->OnChosen(*this, &LeaderboardCategoryListWidget::Select);
    _tabList->BeginLoad();
    for (const Category category : Utils::Enums<Category>::All())
        _tabList->Add(category, Utils::Extensions::Get(_categoryIcons, static_cast<int>(category)),
                      L10N::T::GetName(category));
    _tabList->EndLoad();
    RefreshSelectionStates();
}

void LeaderboardCategoryListWidget::Select(Category category) {
    // The exchange stores the new category before anyone is told, so listeners of SelectionChanged
    // can read CurrentCategory instead of their argument.
    if (std::exchange(CurrentCategory, category) == category)
        return;
    RefreshSelectionStates();
    SelectionChanged(category);
}

void LeaderboardCategoryListWidget::RefreshSelectionStates() {
    _tabList->Select(CurrentCategory);
}
