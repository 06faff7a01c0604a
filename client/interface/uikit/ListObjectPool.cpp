/*
 * Grows a list of scene objects by cloning one template, and shows or hides them by count. Clones
 * are made in GetNodeObject, which the other calls that may need a new node go through. _list
 * holds the shown nodes first and the hidden reserve after them, with _count as the border between
 * the two. A load pass counts in _loadCount, and its end makes that the new border through Set.
 */
#include "uikit/ListObjectPool.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/documents/Clone.h"
#include "engine/math/VectorTypes.h"
#include "engine/text/Concat.h"
#include "engine/ui/Widget.h"
#include "ui/UIUtility.h"

using engine::SceneObject;

namespace {
void SetActive(SceneObject* object, bool isActive) {
    if (object)
        object->SetActive(isActive);
}

// What is tied to something keeps its new place, also when that changes its size with the screen.
void MoveAnchors(engine::ui::Widget& widget, const engine::Vec3& way) {
    const int x = static_cast<int>(std::lround(way.x)), y = static_cast<int>(std::lround(way.y));
    widget.Anchor.Left.Absolute += x;
    widget.Anchor.Right.Absolute += x;
    widget.Anchor.Bottom.Absolute += y;
    widget.Anchor.Top.Absolute += y;
}
}

SceneObject* ListObjectPoolBase::Parent() const {
    return _parent ? _parent.Get() : _base ? _base->Parent() : nullptr;
}

// Does nothing until there is a template, so a call that comes too early can be repeated.
// GetNodeObject and Set also call it, without a callback, hence a callback or a parent must be
// given before the first node is asked for.
void ListObjectPoolBase::Init(std::function<void(SceneObject&)> initialize, SceneObject* parent) {
    if (_initialized || !_base)
        return;
    _initialized = true;
    _initialize = std::move(initialize);
    _parent = parent;
    _base->SetActive(false);
    if (!_useBase)
        return;
    if (_initialize)
        _initialize(*_base);
    _list.emplace_back(_base);
}

SceneObject* ListObjectPoolBase::GetNodeObject(int index) {
    if (index < 0)
        return nullptr;
    Init({}, nullptr);
    // Fills the gap up to the index: with two nodes held, index 4 makes three more, whose names
    // end in _2, _3 and _4.
    while (std::ssize(_list) <= index) {
        if (!_base)
            return nullptr;
        SceneObject& node = engine::Clone(*_base, Parent());
        node.Name = engine::Concat(_base->Name, '_', _list.size());
        if (_initialize)
            _initialize(node);
        _list.emplace_back(&node);
    }
    return _list[static_cast<std::size_t>(index)];
}

SceneObject* ListObjectPoolBase::ObjectAt(int index) const {
    if (index < 0 || index >= std::ssize(_list))
        throw std::out_of_range("the list holds no such node");
    return _list[static_cast<std::size_t>(index)];
}

SceneObject* ListObjectPoolBase::GetOrAddObject(int index) {
    SceneObject* node = GetNodeObject(index);
    // The count only grows here, and the node is not switched on; in a load pass Set does that at
    // the end.
    _count = std::max(_count, index + 1);
    return node;
}

SceneObject* ListObjectPoolBase::AddObject() {
    SceneObject* node = GetNodeObject(_count++);
    SetActive(node, true);
    return node;
}

SceneObject* ListObjectPoolBase::NextObject() {
    return GetOrAddObject(_loadCount++);
}

int ListObjectPoolBase::IndexOfObject(const SceneObject* object) const {
    // Without a template _count can exceed the nodes held, so both limits are checked.
    for (int i = 0; i < _count && i < std::ssize(_list); ++i)
        if (_list[static_cast<std::size_t>(i)].Get() == object)
            return i;
    return -1;
}

void ListObjectPoolBase::Set(int count) {
    Init({}, nullptr);
    _count = std::max(count, 0);
    for (int i = 0; i < _count; ++i)
        SetActive(GetNodeObject(i), true);
    for (std::size_t i = static_cast<std::size_t>(_count); i < _list.size(); ++i)
        SetActive(_list[i], false);
}

void ListObjectPoolBase::Remove(int index) {
    if (index < 0 || index >= _count || index >= std::ssize(_list))
        return;
    SetActive(_list[static_cast<std::size_t>(index)], false);
    // The removed node goes to the very end: A B C D with three shown becomes A C D B after
    // removing 1, and D and B are then the reserve.
    std::rotate(_list.begin() + index, _list.begin() + index + 1, _list.end());
    --_count;
}

bool ListObjectPoolBase::Swap(int first, int second) {
    const auto isHeld = [this](int index) { return index >= 0 && index < std::ssize(_list); };
    if (first == second || !isHeld(first) || !isHeld(second))
        return false;
    std::swap(_list[static_cast<std::size_t>(first)], _list[static_cast<std::size_t>(second)]);
    return true;
}

float ListObjectPoolBase::Reposition(const engine::Vec3& direction, int margin) {
    auto* base = _base ? _base->Get<engine::ui::Widget>() : nullptr;
    if (!base)
        return 0;
    // Nodes that have just been made would go back to the template's anchors at the end of the frame.
    const auto settle = [](engine::ui::Widget& widget) {
        if (widget.Anchoring == engine::ui::AnchorMode::OnEnable)
            widget.UpdateAnchors();
    };
    settle(*base);
    const engine::Rect area = base->LocalRect();
    const engine::Vec3& at = _base->Place().LocalPosition();
    // The direction picks the edge: (1, 0) gives the left edge at half height, (0, -1) the top
    // edge at half width.
    const engine::Vec3 start{at.x + area.X + area.Width * (1 - direction.x) / 2,
                             at.y + area.Y + area.Height * (1 - direction.y) / 2, 0};
    std::vector<engine::ui::Widget*> widgets;
    std::vector<engine::Vec3> places;
    for (const auto& node : _list)
        if (auto* widget = node ? node->Get<engine::ui::Widget>() : nullptr) {
            settle(*widget);
            widgets.push_back(widget);
            places.push_back(widget->Place().LocalPosition());
        }
    const float length = UIUtility::WidgetsReposition(widgets, start, direction, margin);
    // The absolute direction keeps only the shift along the row, with its sign: for (0, -1) a move
    // of (3, -40) changes the anchors by (0, -40).
    for (std::size_t i = 0; i < widgets.size(); ++i)
        if (widgets[i] != base)
            MoveAnchors(*widgets[i], (widgets[i]->Place().LocalPosition() - places[i]) * glm::abs(direction));
    return length;
}
