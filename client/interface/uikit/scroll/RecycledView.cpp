/*
 * Keeps a run of bound nodes in step with the scroll offset. Refresh finds the first item in view,
 * BeginAt shifts the run to it, Fill binds what is lacking at the end through NodeAt, and Release
 * returns the surplus to the pool. Nodes are placed only when the run has changed. Fill, Bind and
 * Place come from derived classes, which decide on arrangement and content.
 */
#include "uikit/scroll/RecycledView.h"

#include "engine/documents/Clone.h"
#include "uikit/scroll/KScrollViewBase.h"

using engine::ui::Widget;

RecycledView::RecycledView(KScrollViewBase& scroll, Widget& pattern) : _scroll(scroll), _pattern(pattern) {
    pattern.Object().SetActive(false);
}

Widget& RecycledView::PopNode() {
    if (!_pools.empty()) {
        Widget& node = *_pools.back();
        _pools.pop_back();
        return node;
    }
    engine::SceneObject& object = engine::Clone(_pattern.Object(), _pattern.Object().Parent());
    Widget& node = *object.Get<Widget>();
    InitNode(node);
    object.SetActive(true);
    return node;
}

void RecycledView::SetNode(Widget& node, int index) {
    // Set before Bind, so that CurrentIndex already answers for this item inside it.
    _currentIndex = index;
    Bind(node, index);
}

float RecycledView::GetLength(const Widget& node) const {
    return _scroll.GetSize(node);
}

void RecycledView::Redraw() {
    // The index in Refresh is at least 0, so -1 makes BeginAt release every node and all are bound
    // anew.
    _begin = -1;
    Refresh();
}

void RecycledView::NodeResize(Point2 size) {
    _pattern.SetDimensions(size.x, size.y);
    for (Widget* node : _nodes)
        node->SetDimensions(size.x, size.y);
    for (Widget* node : _pools)
        node->SetDimensions(size.x, size.y);
}

Widget& RecycledView::NodeAt(int number, int index) {
    // Numbers have to be asked for in order: the run grows by one node at a time, and a number
    // beyond its size is out of range.
    if (static_cast<std::size_t>(number) == _nodes.size()) {
        _nodes.push_back(&PopNode());
        SetNode(*_nodes.back(), index);
        _hasChanged = true;
    }
    return *_nodes[static_cast<std::size_t>(number)];
}

// Nodes whose items stay in view are kept as they are.
void RecycledView::BeginAt(int index) {
    if (_begin < 0 || _begin >= Count())
        return Release(0);
    if (index > _begin) {
        for (int i = _begin; i < index && !_nodes.empty(); ++i) {
            PushNode(*_nodes.front());
            _nodes.pop_front();
        }
        return;
    }
    std::vector<Widget*> added;
    float length = 0;
    for (int i = index; i < _begin; ++i) {
        added.push_back(&PopNode());
        SetNode(*added.back(), i);
        length += GetLength(*added.back());
        // With a view of 300, nodes of 100, _begin 10 and index 2, items 2 to 5 make 400; the old
        // nodes from 10 on would leave a gap, so they go.
        if (length > _scroll.ViewLength() && i + 1 < _begin) {
            Release(0);  // what follows is too far away
            break;
        }
    }
    _nodes.insert(_nodes.begin(), added.begin(), added.end());
}

void RecycledView::Release(std::size_t kept) {
    while (_nodes.size() > kept) {
        PushNode(*_nodes.back());
        _nodes.pop_back();
    }
}

void RecycledView::Refresh() {
    const float start = _scroll.CurrentOffset() - static_cast<float>(_scroll.Padding());
    const int index = std::max(0, GetOffsetIndex(start));
    _hasChanged = index != _begin;
    BeginAt(index);
    // Only after BeginAt, which compares with the old value.
    _begin = index;
    const auto needed = static_cast<std::size_t>(Fill(index, start + _scroll.ViewLength()));
    _hasChanged |= needed < _nodes.size();
    Release(needed);
    if (!_hasChanged)
        return;
    for (Widget* node : _nodes)
        node->SetAlpha(1);
    for (Widget* node : _pools)
        node->SetAlpha(0);
    if (!_nodes.empty())
        Place({_nodes.begin(), _nodes.end()}, GetNodeOffset(index));
}
