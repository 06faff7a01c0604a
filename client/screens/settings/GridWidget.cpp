/*
 * Arranges the rows of one grid in reading order and takes its height from their number. Init
 * starts a grid, AddSettingItem makes rows its children, Reposition places them, and
 * DetachAllChilds hands them back before the grid is used again.
 */
#include "settings/GridWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "settings/SettingItem.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(GridWidget, engine::Component, FIELDS(_seperatorSprite), CALLS())

void GridWidget::Init(int gridNumber) {
    // Only the list is emptied. The rows keep their parent, so DetachAllChilds has to come before
    // this on reuse.
    _children.clear();
    GridNumber = gridNumber;
}

void GridWidget::AddSettingItem(SettingItem& item) {
    _children.emplace_back(&item);
    item.Object().SetParent(&Object(), false);
}

void GridWidget::DetachAllChilds(engine::SceneObject& root) {
    for (const auto& child : _children)
        if (child)
            child->Object().SetParent(&root, false);
    _children.clear();
}

void GridWidget::Reposition(int width) {
    constexpr int SideMargin = 20;
    const bool isPortrait = UIManager::IsPortrait;
    const int columns = isPortrait ? 1 : 2;
    const int count = static_cast<int>(_children.size());
    // Rounded up: 5 items in 2 columns need (5 + 1) / 2 = 3 rows. Items 3 and 4 then get no line,
    // as nothing lies below them.
    const int rows = (count + columns - 1) / columns;
    if (_seperatorSprite)
        _seperatorSprite->SetActive(!isPortrait);
    const int rowWidth = isPortrait ? width - 2 * SideMargin : width / 2 - SideMargin;
    for (int i = 0; i < count; ++i) {
        SettingItem& item = *_children[static_cast<std::size_t>(i)];
        item.Widget()->SetDimensions(rowWidth, SettingItem::NodeHeight);
        item.Place().SetLocalPosition({static_cast<float>(i % columns == 0 ? SideMargin : width / 2),
                                       static_cast<float>(-SettingItem::NodeHeight * (i / columns)), 0});
        item.ShowBgLine(i + columns < count);  // another one lies below it
    }
    Object().Get<engine::ui::Widget>()->SetDimensions(width, SettingItem::NodeHeight * rows);
    UIUtility::UpdateAnchors(&Object());
}
