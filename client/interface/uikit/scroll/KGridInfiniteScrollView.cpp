/*
 * Shows a grid with nodes for little more than the rows in view. When the clip moves, the view is
 * refreshed; IView turns offsets into the first index of a row, fills nodes from an index on and
 * places them. All of this rests on the cells per row and the scaled row length that
 * CalcRowItemCount derives from the view's breadth, so Reset works them out again.
 */
#include "uikit/scroll/KGridInfiniteScrollView.h"

#include <cmath>
#include <stdexcept>

#include "engine/objects/ReflectComponent.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(KGridInfiniteScrollView, KScrollViewBase, FIELDS(_rowMargin, _baseObject), CALLS())

using engine::Vec2;
using engine::Vec3;
using engine::ui::Widget;

Widget& KGridInfiniteScrollView::Pattern() const {
    if (!_baseObject)
        throw std::logic_error("the grid has no template: " + Object().Name);
    return *_baseObject;
}

void KGridInfiniteScrollView::UpdateScrollBounds() {
    // Pivot 1 gives the end of the last row, so no row margin trails the contents.
    const float length =
        _view ? _view->GetNodeOffset(_view->Count() - 1, 1) + static_cast<float>(Padding() + EndPadding()) : 0;
    SetContents(length, std::max(0.0f, length - ViewLength()));
    FixScrollBounds();
}

void KGridInfiniteScrollView::OnClipMove() {
    KScrollViewBase::OnClipMove();
    if (_view)
        _view->Refresh();
}

void KGridInfiniteScrollView::UpdateLayout(bool) {
    if (_view) {
        _view->Reset();
        _view->Refresh();
    }
    UpdateScrollBounds();
}

void KGridInfiniteScrollView::OnEnable() {
    KScrollViewBase::OnEnable();
    if (_view)
        _view->Refresh();
}

void KGridInfiniteScrollView::OnDisable() {
    KScrollViewBase::OnDisable();
    if (_view)
        _view->Reset();
}

// CalcNodeIndex has already gone down to a row's start, so a step back stays there. With 6 cells
// per row, index 13 gives 18 for a step of 1 and 12 for -1.
int KGridInfiniteScrollView::ToIntOffset(int currentIndex, int sign) {
    const int perRow = _view ? _view->RowItemCount() : 1;
    const int row = std::max(currentIndex, 0) / perRow;
    return std::max(row, row + sign) * perRow;
}

KGridInfiniteScrollView::IView::IView(KGridInfiniteScrollView& scroll, Widget& pattern)
    : RecycledView(scroll, pattern), _nodeSize(pattern.LocalSize()) {
    CalcRowItemCount();
}

void KGridInfiniteScrollView::IView::Reset() {
    RecycledView::Reset();
    CalcRowItemCount();
}

void KGridInfiniteScrollView::IView::SetNodeSize(Vec2 size) {
    _nodeSize = size;
    CalcRowItemCount();
    NodeResize({static_cast<int>(size.x), static_cast<int>(size.y)});
}

void KGridInfiniteScrollView::IView::CalcRowItemCount() {
    const Vec2 along(Scroll().Vector());
    const float across = UIUtility::GetBreadth(_nodeSize, along), length = UIUtility::GetSize(_nodeSize, along);
    const float breadth = Scroll().ViewBreadth(), margin = static_cast<float>(Scroll().Margin());
    _rowItemCount = 1;
    if (across <= 0 || breadth <= 0)
        return;
    // Rounds to the nearest count, so cells may shrink as well as grow. Cells of 100 by 100 with
    // margin 10 in a breadth of 620: 630 / 110 = 5.7 makes 6, each scaled to 95.
    _rowItemCount = std::max(1, static_cast<int>(std::nearbyint((breadth + margin) / (across + margin))));
    const auto count = static_cast<float>(_rowItemCount);
    _colSize = length * (breadth - margin * (count - 1)) / (across * count);
}

float KGridInfiniteScrollView::IView::RowStep() const {
    // At least 1, as GetOffsetIndex and Fill divide by it and _colSize is 0 until a breadth is
    // known.
    return std::max(1.0f, _colSize + static_cast<float>(static_cast<KGridInfiniteScrollView&>(Scroll())._rowMargin));
}

float KGridInfiniteScrollView::IView::GetNodeOffset(int index, float pivot) const {
    const auto row = std::floor(static_cast<float>(index) / static_cast<float>(_rowItemCount));
    return _colSize * pivot + row * RowStep();
}

int KGridInfiniteScrollView::IView::GetOffsetIndex(float offset) {
    // An offset in the margin after a row counts for the next row, as the one before is out of
    // view by then.
    const float margin = RowStep() - _colSize;
    return static_cast<int>(std::floor((offset + margin) / RowStep())) * _rowItemCount;
}

// Whole rows, and one more than can be seen.
int KGridInfiniteScrollView::IView::Fill(int index, float) {
    const int rows = static_cast<int>(std::ceil(Scroll().ViewLength() / RowStep() + 1));
    const int count = std::max(0, std::min(Count() - index, rows * _rowItemCount));
    for (int i = 0; i < count; ++i)
        NodeAt(i, index + i);
    return count;
}

void KGridInfiniteScrollView::IView::Place(const std::vector<Widget*>& nodes, float offset) {
    const auto& scroll = static_cast<KGridInfiniteScrollView&>(Scroll());
    const Vec3 along = scroll.Vector(), across = along.x != 0 ? Vec3(0, -1, 0) : Vec3(1, 0, 0);
    // Base is moved half the breadth to the side where rows begin: left in a vertical list, up in
    // a horizontal one.
    UIUtility::WidgetsGridReposition(
        nodes, {.Direction = Vec2(along),
                .Base = scroll.GetBasePosition() + along * offset - across * (scroll.ViewBreadth() / 2),
                .Breadth = scroll.ViewBreadth(),
                .NodeSize = _nodeSize,
                .RowMargin = static_cast<float>(scroll.Margin()),
                .ColMargin = static_cast<float>(scroll._rowMargin)});
}
