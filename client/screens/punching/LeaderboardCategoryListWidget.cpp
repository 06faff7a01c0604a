#include "punching/LeaderboardCategoryListWidget.h"

#include "core/Enums.h"
#include "core/ListExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/IconTabList.h"

using engine::ui::ScrollMovement;

REFLECT_COMPONENT(LeaderboardCategoryListWidget, engine::Component, FIELDS((_tabList, Required), _categoryIcons),
                  CALLS())

void LeaderboardCategoryListWidget::Init() {
    if (std::exchange(_initialized, true))
        return;
    _tabList->Clicked.Add(*this, [this](int index) { Select(static_cast<Category>(index)); });
    _tabList->BeginLoad();
    for (const Category category : Utils::Enums<Category>::All())
        _tabList->Add(Utils::Extensions::Get(_categoryIcons, static_cast<int>(category)), L10N::T::GetName(category));
    _tabList->EndLoad();
    RefreshSelectionStates();
}

void LeaderboardCategoryListWidget::Select(Category category) {
    if (std::exchange(CurrentCategory, category) == category)
        return;
    RefreshSelectionStates();
    SelectionChanged(category);
}

void LeaderboardCategoryListWidget::RefreshScrollView() {
    _tabList->SetScrollViewMovement(UIManager::IsPortrait ? ScrollMovement::Horizontal : ScrollMovement::Vertical);
}

void LeaderboardCategoryListWidget::RefreshSelectionStates() {
    _tabList->Select(static_cast<int>(CurrentCategory));
}
