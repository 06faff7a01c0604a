/*
 * Lays out one titled group of cells and makes itself as high as title and contents together. The
 * order of calls matters: SetGrids, then UpdateLayoutItems, then SetBlank or ActivateButton.
 * SetGrids hides hint and button through Begin, and the layout would overwrite the height that
 * SetBlank gives.
 */
#include "social/EmotionContentWidget.h"

#include <vector>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using engine::Vec2;
using engine::Vec3;

namespace UI {

REFLECT_COMPONENT(EmotionContentWidget, engine::ui::Widget,
                  FIELDS(_parentScrollView, _titleWidget, _titleLabel, _contentWidget, _padding, _cell, _blankText,
                         _button),
                  CALLS())

void EmotionContentWidget::Begin(std::string_view categoryTitle) {
    // Done once, on first use; later calls fill the same pool again.
    if (!_subjectItems.BaseObject())
        _subjectItems.SetBaseObject(_cell);
    _subjectItems.BeginLoad();
    _titleLabel->SetText(categoryTitle);
    _blankText->Object().SetActive(false);
    _button->Object().SetActive(false);
}

Vec2 EmotionContentWidget::UpdateLayoutItems() {
    std::vector<engine::ui::Widget*> cells;
    for (const engine::SceneObject* cell : _subjectItems)
        cells.push_back(cell->Get<engine::ui::Widget>());
    // Cut to a whole number, so that the grid and SetWidth work with the same value. A view of
    // 500.7 with a padding of 10 leaves 480 for the cells.
    const auto width = static_cast<float>(static_cast<int>(_parentScrollView->ViewSize().x));
    const Vec2 cellSize = _cell->Get<engine::ui::Widget>()->LocalSize();
    const UIUtility::GridSize grid = UIUtility::WidgetsGridReposition(cells, {.Base = Vec3(_padding.x, -_padding.y, 0),
                                                                              .Breadth = width - 2 * _padding.x,
                                                                              .NodeSize = cellSize,
                                                                              .RowMargin = _padding.x,
                                                                              .ColMargin = _padding.y});
    SetWidth(static_cast<int>(width));
    SetHeightOf(grid.Size.y + 2 * _padding.y);
    // Without cells the size of the template stands in, so the caller still learns how high a row
    // would be: a cell 100 high with a padding of 10 gives 120.
    return (cells.empty() ? cellSize : Vec2(grid.RowSize, grid.ColSize)) + 2.0f * _padding;
}

void EmotionContentWidget::SetHeightOf(float contents) {
    _contentWidget->SetHeight(static_cast<int>(contents));
    // Both heights must be set before the anchors are updated from them.
    SetHeight(_titleWidget->Height() + static_cast<int>(contents));
    UIUtility::UpdateAnchors(&Object());
}

void EmotionContentWidget::SetBlank(std::string_view blankText, float targetContentHeight) {
    SetHeightOf(targetContentHeight);
    _blankText->Object().SetActive(true);
    _blankText->SetText(blankText);
}

void EmotionContentWidget::ActivateButton(std::string_view text, std::function<void()> clicked) {
    _button->Object().SetActive(true);
    _button->SetText(text);
    _button->Clicked.Set(std::move(clicked));
}
}
