/*
 * Lays out all nodes of the list in rows and keeps the cell measures that the layout returns.
 * Offsets, indices and snapping are then worked out from these, row by row, without looking at the
 * nodes. Before the first layout the count per row is 0, which each of those methods checks before
 * it divides.
 */
#include "uikit/scroll/KGridScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "ui/UIUtility.h"
#include "uikit/scroll/ScrollViewGridBackground.h"

REFLECT_COMPONENT(KGridScrollView, KScrollView, FIELDS(_rowMargin, _spliterBase, _gridBackground, _rowPivot), CALLS())

using engine::Vec2;
using engine::Vec3;
using engine::ui::Widget;

// _colSize runs along the list and _rowSize across it, so the direction decides which of them is
// the width.
Vec2 KGridScrollView::GridSize() const {
    return Vector().x != 0 ? Vec2(_colSize, _rowSize) : Vec2(_rowSize, _colSize);
}

float KGridScrollView::OnUpdateLayout(bool instant) {
    if (_spliterBase && !_spliter.BaseObject()) {
        _spliter.SetBase(_spliterBase);
        _spliter.Init();
    }
    std::vector<Widget*> widgets;
    for (const engine::SceneObject* node : Nodes())
        widgets.push_back(node->Get<Widget>());
    // The cell size is taken from the template, not from the nodes; without a template it is 0.
    const auto* pattern = Nodes().BaseObject() ? Nodes().BaseObject()->Get<Widget>() : nullptr;
    const Vec3 across = Vector().x != 0 ? Vec3(0, -1, 0) : Vec3(1, 0, 0);
    const UIUtility::GridSize grid =
        UIUtility::WidgetsGridReposition(widgets, {.Direction = Vec2(Vector()),
                                                   .Base = GetBasePosition() - across * (ViewBreadth() / 2),
                                                   .Breadth = ViewBreadth(),
                                                   .NodeSize = pattern ? pattern->LocalSize() : Vec2(0),
                                                   .RowMargin = static_cast<float>(_rowMargin),
                                                   .ColMargin = static_cast<float>(Margin()),
                                                   .RowPivot = _rowPivot,
                                                   .IsInstant = instant,
                                                   .Separators = _spliterBase ? &_spliter : nullptr});
    _rowItemCount = grid.RowItemCount;
    _rowSize = grid.RowSize;
    _colSize = grid.ColSize;
    RefreshGridBackground();
    return widgets.empty() ? static_cast<float>(Margin()) : UIUtility::GetSize(grid.Size, Vec2(Vector()));
}

void KGridScrollView::RefreshGridBackground() {
    using Background = ScrollViewGridBackground;
    if (_gridBackground && _colSize > 0 && _rowSize > 0)
        _gridBackground->ResetGrid(GridSize(), Vec2(Vector()) * CurrentOffset(),
                                   Vector().x < 0 ? Background::Horizontal::Right : Background::Horizontal::Left,
                                   Vector().y <= 0 ? Background::Vertical::Top : Background::Vertical::Bottom);
}

// With 4 nodes per row, rows 80 long and a margin of 10, index 9 lies in row 2 and gives 180.
float KGridScrollView::GetNodeOffset(int index) {
    return _rowItemCount < 1
               ? 0
               : static_cast<float>(std::max(index, 0) / _rowItemCount) * (_colSize + static_cast<float>(Margin()));
}

// The margin after a row still belongs to that row: with rows 80 long and a margin of 10, offset
// 175 gives row 1. Offsets below 0 give the first row.
int KGridScrollView::CalcNodeIndex(float offset) {
    const float row = _colSize + static_cast<float>(Margin());
    return _rowItemCount < 1 || row <= 0 ? 0 : std::max(0, static_cast<int>(std::floor(offset / row))) * _rowItemCount;
}

int KGridScrollView::ToIntOffset(int currentIndex, int sign) {
    if (_rowItemCount < 1)
        return KScrollViewBase::ToIntOffset(currentIndex, sign);
    // Snapping goes by whole rows; a step back stays at the start of the current one.
    const int row = std::max(currentIndex, 0) / _rowItemCount;
    return std::max(row, row + sign) * _rowItemCount;
}
