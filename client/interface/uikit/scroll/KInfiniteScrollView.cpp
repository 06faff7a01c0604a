/*
 * Scrolls a list whose items get nodes only around the view. With a fixed size, offsets are plain
 * multiples of Step; otherwise _offsets grows as items are measured, either by MeasureUntil with a
 * hidden node or by Fill with the nodes it shows. Whenever it has grown, UpdateScrollBounds runs
 * again, which itself measures nothing.
 */
#include "uikit/scroll/KInfiniteScrollView.h"

#include <cmath>
#include <limits>
#include <stdexcept>

#include "engine/objects/ReflectComponent.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(KInfiniteScrollView, KScrollViewBase, FIELDS(_baseObject, _isDynamicSize), CALLS())

using engine::ui::Widget;

Widget& KInfiniteScrollView::Pattern() const {
    if (!_baseObject)
        throw std::logic_error("the list has no template: " + Object().Name);
    return *_baseObject;
}

void KInfiniteScrollView::UpdateScrollBounds() {
    constexpr float Unknown = std::numeric_limits<float>::max();
    float end = 0;
    const bool isKnown = !_view || _view->TryGetLastOffset(end);
    const float length = _view ? end + static_cast<float>(Padding() + EndPadding()) : 0;
    // While the end is unknown, there is always one view more to scroll, so that the next items get measured.
    SetContents(length, std::max(0.0f, isKnown ? length - ViewLength() : length));
    // The bounds are set from the measured length before the unknown one is stored. With 1500
    // measured and a view of 600 they reach to 2100; the huge limit stored afterwards keeps
    // MoveToImpl from holding back a move to items not yet measured.
    FixScrollBounds();
    if (!isKnown)
        SetContents(Unknown, Unknown);
}

void KInfiniteScrollView::OnClipMove() {
    KScrollViewBase::OnClipMove();
    if (_view)
        _view->Refresh();
}

void KInfiniteScrollView::UpdateLayout(bool) {
    if (_view) {
        _view->Reset();
        _view->Refresh();
    }
    UpdateScrollBounds();
}

// MoveToImpl calls this before it clamps the offset. The index is not needed, but finding it
// measures the items up to there and so updates the limit.
void KInfiniteScrollView::PrepareOffset(float offset) {
    if (_view && _isDynamicSize)
        _view->GetOffsetIndex(offset);
}

void KInfiniteScrollView::OnEnable() {
    KScrollViewBase::OnEnable();
    if (_view)
        _view->Refresh();
}

void KInfiniteScrollView::OnDisable() {
    KScrollViewBase::OnDisable();
    if (_view)
        _view->Reset();
}

KInfiniteScrollView::IView::IView(KInfiniteScrollView& scroll, Widget& pattern)
    : RecycledView(scroll, pattern), _fixedSize(!scroll._isDynamicSize) {}

void KInfiniteScrollView::IView::Reset() {
    RecycledView::Reset();
    // Lengths measured before may not hold for the new contents, so measuring starts over.
    _offsets = {0};
}

float KInfiniteScrollView::IView::Step() const {
    return std::max(1.0f, GetLength(Pattern()) + static_cast<float>(Scroll().Margin()));
}

// Measures one item after the other with a node that nobody sees.
void KInfiniteScrollView::IView::MeasureUntil(const std::function<bool()>& isEnough) {
    // Asked first, so that no node is taken when there is nothing to measure.
    if (isEnough() || static_cast<int>(_offsets.size()) > Count())
        return;
    Widget& node = PopNode();
    node.SetAlpha(0);
    while (!isEnough() && static_cast<int>(_offsets.size()) <= Count()) {
        SetNode(node, static_cast<int>(_offsets.size()) - 1);
        // _offsets has one entry more than items measured: lengths 50 and 80 with margin 10 make
        // {0, 60, 150}. The last is where the next item begins or, once all are measured, the end
        // of the list.
        _offsets.push_back(_offsets.back() + GetLength(node) + static_cast<float>(Scroll().Margin()));
    }
    PushNode(node);
    static_cast<KInfiniteScrollView&>(Scroll()).UpdateScrollBounds();
}

float KInfiniteScrollView::IView::GetNodeOffset(int index) {
    if (_fixedSize)
        return static_cast<float>(index) * Step();
    const auto wanted = static_cast<std::size_t>(std::clamp(index, 0, Count()));
    MeasureUntil([&] { return _offsets.size() > wanted; });
    return _offsets[std::min(wanted, _offsets.size() - 1)];
}

float KInfiniteScrollView::IView::GetNodeSize(int index) {
    if (_fixedSize)
        return GetLength(Pattern());
    return index < 0 || index >= Count()
               ? 0
               : GetNodeOffset(index + 1) - GetNodeOffset(index) - static_cast<float>(Scroll().Margin());
}

int KInfiniteScrollView::IView::GetOffsetIndex(float offset) {
    if (_fixedSize)
        return static_cast<int>(std::floor(offset / Step()));
    if (offset <= 0)
        return 0;
    MeasureUntil([&] { return _offsets.back() > offset; });
    if (_offsets.back() <= offset)
        return Count();
    // With {0, 60, 150}, offset 100 finds 150 as the first greater start, and the item before that
    // is 1.
    return static_cast<int>(std::upper_bound(_offsets.begin(), _offsets.end(), offset) - _offsets.begin()) - 1;
}

bool KInfiniteScrollView::IView::TryGetLastOffset(float& offset) const {
    offset = _fixedSize ? static_cast<float>(Count()) * Step() : _offsets.back();
    return _fixedSize || static_cast<int>(_offsets.size()) > Count();
}

int KInfiniteScrollView::IView::Fill(int index, float end) {
    float at = GetNodeOffset(index);
    const std::size_t measured = _offsets.size();
    int used = 0;
    for (; at < end && index + used < Count(); ++used) {
        at += GetLength(NodeAt(used, index + used)) + static_cast<float>(Scroll().Margin());
        // A shown node serves as the measure only if the next start is the first one unknown;
        // otherwise a start would be appended twice.
        if (!_fixedSize && static_cast<int>(_offsets.size()) == index + used + 1)
            _offsets.push_back(at);
    }
    if (_offsets.size() != measured)
        static_cast<KInfiniteScrollView&>(Scroll()).UpdateScrollBounds();
    return used;
}

void KInfiniteScrollView::IView::Place(const std::vector<Widget*>& nodes, float offset) {
    const auto& scroll = static_cast<KInfiniteScrollView&>(Scroll());
    UIUtility::WidgetsReposition(nodes, scroll.GetBasePosition() + scroll.Vector() * offset, scroll.Vector(),
                                 scroll.Margin());
}
