/*
 * Turns a flat list of items into a tree and places the widgets of those that are shown. Apply
 * runs the steps: TakeGroup nests the items by depth, Measure gives them sizes, Arrange turns the
 * sizes into positions, and Show writes both to the widgets. The order matters, since Arrange
 * reads what Measure left in Place. RectLayoutComponent picks the layout that fits the screen and
 * decides when it runs: when enabled, when a root's screen changes, or when its parent has a new
 * size.
 */
#include "uikit/RectLayout.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Device.h"
#include "ui/UIManager.h"

using engine::Rect;
using engine::Vec2;
using engine::ui::Widget;

REFLECT_MEMBER_ENUM(RectLayout, Direction, Horizontal, Vertical)
REFLECT_MEMBER_ENUM(RectLayout, ItemType, Pixel, Ratio, Weight)
REFLECT(RectLayout::ItemArgument, Type, Value)
REFLECT(RectLayout::Spacing, Begin, End)
REFLECT(RectLayout::Side, Left, Bottom, Right, Top)
REFLECT(RectLayout::RectArgument, Depth, Size, Breadth, PositionType, Spacing, Padding)
REFLECT(RectLayout::WidgetItem, Widget, Argument)
REFLECT(RectLayout::LayoutArgument, OverrideWidth, Width, OverrideHeight, Height, Direction, Pivot)
REFLECT(RectLayout, _layout, _items)
REFLECT_COMPONENT(RectLayoutComponent, engine::Component, FIELDS(_layoutOnActivate, _isRoot, _landspace, _portrait),
                  CALLS(OnParentChanged))

namespace {

using ItemType = RectLayout::ItemType;

// An item with what lies inside it. Lengths are counted along the group's direction and across it: x is "along" in a
// row, y in a stack.
struct Node {
    // Points into the layout's _items, so that list must stay unchanged until Apply has finished.
    const RectLayout::RectArgument* Argument;
    Widget* Shown;
    RectLayout::ICompatible* Nested;  // lays itself out
    std::vector<Node> Inside;
    // Measure fills in only the width and height, without padding; Arrange adds the position.
    Rect Place{0, 0, 0, 0};  // from the upper left corner of everything, y up
};

// Lets Measure and Arrange use one set of rules for rows and stacks. A size of 300 by 40 is 300
// along and 40 across in a row, but 40 along and 300 across in a stack.
struct Axes {
    bool IsRow;
    float Along(Vec2 size) const { return IsRow ? size.x : size.y; }
    float Across(Vec2 size) const { return IsRow ? size.y : size.x; }
    Vec2 Size(float along, float across) const { return IsRow ? Vec2(along, across) : Vec2(across, along); }
    Axes Inside() const { return {!IsRow}; }
};

Vec2 PaddingOf(const Node& node) {
    const RectLayout::Side& side = node.Argument->Padding;
    return {static_cast<float>(side.Left + side.Right), static_cast<float>(side.Bottom + side.Top)};
}

// Only about 0 units fit the content; a Ratio or Weight of 0 does not count as automatic.
bool IsAutomatic(const RectLayout::ItemArgument& argument) {
    return argument.Type == ItemType::Pixel && std::abs(argument.Value) < 0.0001f;
}

Vec2 Measure(std::vector<Node>& nodes, Axes axes, Vec2 room);

// The size of what an item shows, given what is known of its own; 0 for unknown. Padding is not part of it.
Vec2 ContentSize(Node& node, Axes axes, Vec2 known) {
    // This runs the nested layout while still measuring, with 0 for what is not known yet; Show
    // runs it again with the final size.
    if (node.Nested)
        return node.Nested->UpdateLayout(std::max(0.0f, known.x), std::max(0.0f, known.y));
    const Vec2 own = node.Shown ? node.Shown->LocalSize() : Vec2(0);
    // The widget's own size wins on each side where it has one: 80 by 0 around content of 50 by 30
    // gives 80 by 30.
    if (node.Inside.empty() || (own.x > 0 && own.y > 0))
        return own;
    const Vec2 inside = Measure(node.Inside, axes.Inside(), glm::max(known, Vec2(0)));
    return {own.x > 0 ? own.x : inside.x, own.y > 0 ? own.y : inside.y};
}

// Ratio and Weight both mean a share of the room here. Units below 0 count from the room: -20 in
// 200 gives 180. In an open room both give 0.
float Across(const Node& node, float room) {
    const RectLayout::ItemArgument& breadth = node.Argument->Breadth;
    if (breadth.Type != ItemType::Pixel)
        return room > 0 ? breadth.Value * room : 0;
    return breadth.Value >= 0 ? breadth.Value : room > 0 ? std::max(0.0f, breadth.Value + room) : 0;
}

// Gives every item its size (in Place) and answers that of all of them together, with their spacing. A side of `room`
// that is 0 is still open.
Vec2 Measure(std::vector<Node>& nodes, Axes axes, Vec2 room) {
    const float roomAlong = axes.Along(room), roomAcross = axes.Across(room);
    float rest = roomAlong;
    float weights = 0;
    std::vector<Vec2> sizes(nodes.size(), Vec2(0));  // with padding, as along and across

    // The first pass settles the lengths that do not depend on other items and takes them off the
    // rest. Weighted items give up only their spacing here and wait.
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        Node& node = nodes[i];
        const RectLayout::RectArgument& argument = *node.Argument;
        const Vec2 padding = PaddingOf(node);
        Vec2& size = sizes[i];
        size.y = Across(node, roomAcross);
        rest -= argument.Spacing.Begin + argument.Spacing.End;
        if (argument.Size.Type == ItemType::Weight) {
            weights += argument.Size.Value;
            continue;
        }
        const float value = argument.Size.Value;
        size.x = argument.Size.Type == ItemType::Ratio ? value * roomAlong : value < 0 ? value + roomAlong : value;
        size.x = std::max(size.x, 0.0f);
        if (IsAutomatic(argument.Size)) {
            // A fixed breadth goes to the content without its padding, for content whose length
            // depends on it.
            const float knownAcross = IsAutomatic(argument.Breadth) ? 0 : size.y - axes.Across(padding);
            const Vec2 content = ContentSize(node, axes, axes.Size(0, knownAcross));
            size.x = axes.Along(content + padding);
            if (IsAutomatic(argument.Breadth))
                size.y = axes.Across(content + padding);
        }
        rest -= size.x;
    }

    Vec2 total(0);  // along and across
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        Node& node = nodes[i];
        const RectLayout::RectArgument& argument = *node.Argument;
        const Vec2 padding = PaddingOf(node);
        Vec2& size = sizes[i];
        if (argument.Size.Type == ItemType::Weight) {
            // A room of 300 with a fixed item of 100 and 20 of spacing leaves 180, which weights
            // of 1 and 3 split into 45 and 135. When the others overfill the room, the share is 0.
            const float share = std::max(rest, 0.0f);
            size.x = std::max(0.0f, weights > 0 ? share * argument.Size.Value / weights : share);
        }
        // This waits for the second pass because a weighted item has its length only now, and its
        // content may need it.
        if (IsAutomatic(argument.Breadth) && !IsAutomatic(argument.Size))
            size.y = axes.Across(ContentSize(node, axes, axes.Size(size.x - axes.Along(padding), 0)) + padding);
        // Size includes the padding and inner does not, so padding makes a fixed item's content
        // smaller, not the item larger.
        Vec2 inner = glm::max(axes.Size(size.x, size.y) - padding, Vec2(0));
        if (!node.Inside.empty()) {
            const bool isOpen = inner.x == 0 || inner.y == 0;
            const Vec2 inside = Measure(node.Inside, axes.Inside(), inner);
            if (isOpen) {
                // Its share of a room that is still open: it needs what lies inside.
                inner = {inner.x > 0 ? inner.x : inside.x, inner.y > 0 ? inner.y : inside.y};
                // Measured again so that shares and weights inside refer to the size just found;
                // the sizes of the last run are the ones that stay.
                Measure(node.Inside, axes.Inside(), inner);
                size = {axes.Along(inner + padding), axes.Across(inner + padding)};
            }
        }
        node.Place = {0, 0, inner.x, inner.y};
        total.x += argument.Spacing.Begin + argument.Spacing.End + size.x;
        total.y = std::max(total.y, size.y);
    }
    return axes.Size(total.x, total.y);
}

// `content` is how much of the room the items take: a pivot moves them as one block, but for those that are aligned
// across.
void Arrange(std::vector<Node>& nodes, Axes axes, const Rect& room, Vec2 shift) {
    const Vec2 start = Vec2(room.X, room.Top()) + (axes.IsRow ? Vec2(shift.x, 0) : Vec2(0, shift.y));
    const Vec2 shiftAcross = axes.IsRow ? Vec2(0, shift.y) : Vec2(shift.x, 0);
    float along = 0;
    for (Node& node : nodes) {
        const RectLayout::RectArgument& argument = *node.Argument;
        const float align = argument.PositionType == 1 ? 0.5f : argument.PositionType == 2 ? 1.0f : 0.0f;
        const Vec2 size(node.Place.Width, node.Place.Height);
        // In a row 100 high, an item of 40 without padding moves down by 30 in the middle and by
        // 60 at the end.
        const float free = axes.Across(Vec2(room.Width, room.Height) - size - PaddingOf(node)) * align;
        Vec2 corner = start + (align == 0 ? shiftAcross : Vec2(0));
        const float before = along + argument.Spacing.Begin;
        corner += axes.IsRow ? Vec2(before, -free) : Vec2(free, -before);
        corner += Vec2(argument.Padding.Left, -argument.Padding.Top);
        node.Place = {corner.x, corner.y - size.y, size.x, size.y};
        along = before + axes.Along(size + PaddingOf(node)) + argument.Spacing.End;
        if (!node.Inside.empty())
            Arrange(node.Inside, axes.Inside(), node.Place, Vec2(0));
    }
}

bool IsHidden(const RectLayout::WidgetItem& item) {
    return item.Widget && (!item.Widget->Enabled() || !item.Widget->Object().OwnActive());
}

// Takes the items of one group, with what lies inside them; nothing stays of a hidden one.
std::vector<Node> TakeGroup(const std::vector<RectLayout::WidgetItem>& items, std::size_t& next) {
    std::vector<Node> group;
    const int depth = items[next].Argument.Depth;
    // Depths 0, 1, 1, 0 give two items, the first with two inside. A shallower item than the first
    // one ends the group, and next is left on it.
    while (next < items.size() && items[next].Argument.Depth >= depth) {
        const RectLayout::WidgetItem& item = items[next++];
        std::vector<Node> inside;
        // Taken before the check for hidden, as next must move past these items; otherwise those
        // below a hidden one would join this group.
        if (next < items.size() && items[next].Argument.Depth > item.Argument.Depth)
            inside = TakeGroup(items, next);
        if (IsHidden(item))
            continue;
        Widget* widget = item.Widget;
        auto* nested = widget ? widget->Object().Get<RectLayout::ICompatible>() : nullptr;
        group.push_back({&item.Argument, widget, nested, std::move(inside)});
    }
    return group;
}

// Places count from the same corner at every depth, so the inner nodes get the same origin.
void Show(const std::vector<Node>& nodes, Vec2 origin) {
    for (const Node& node : nodes) {
        if (node.Shown) {
            // A nested layout resizes its own parent widget, which may be this one, so the
            // dimensions set here come last.
            if (node.Nested)
                node.Nested->UpdateLayout(node.Place.Width, node.Place.Height);
            node.Shown->SetDimensions(static_cast<int>(node.Place.Width), static_cast<int>(node.Place.Height));
            // Place starts at the lower left corner, while a widget is positioned by its pivot,
            // hence the added fraction of the size.
            const Vec2 at = origin + Vec2(node.Place.X, node.Place.Y) +
                            node.Shown->PivotOffset() * Vec2(node.Place.Width, node.Place.Height);
            node.Shown->Place().SetLocalPosition({at, 0});
        }
        Show(node.Inside, origin);
    }
}
}

Widget* RectLayout::GetParentWidget() const {
    for (const WidgetItem& item : _items)
        if (item.Widget && item.Widget->Object().Parent())
            return item.Widget->Object().Parent()->Get<Widget>();
    return nullptr;
}

// The authored size counts only with its override, and not on an axis where the parent is anchored
// on both sides. Without a parent widget it is used as it is.
Vec2 RectLayout::UpdateLayout() {
    LayoutArgument layout = _layout;
    if (const Widget* parent = GetParentWidget()) {
        const engine::ui::Anchors& anchor = parent->Anchor;
        if (!layout.OverrideWidth || (anchor.Left.IsSet() && anchor.Right.IsSet()))
            layout.Width = static_cast<float>(parent->Width());
        if (!layout.OverrideHeight || (anchor.Bottom.IsSet() && anchor.Top.IsSet()))
            layout.Height = static_cast<float>(parent->Height());
    }
    return Apply(layout);
}

Vec2 RectLayout::UpdateLayout(float width, float height) {
    LayoutArgument layout = _layout;
    layout.Width = width;
    layout.Height = height;
    return Apply(layout);
}

Vec2 RectLayout::Apply(LayoutArgument layout) {
    if (_items.empty())
        return Vec2(0);
    std::size_t next = 0;
    std::vector<Node> nodes;
    while (next < _items.size()) {
        std::vector<Node> group = TakeGroup(_items, next);
        std::move(group.begin(), group.end(), std::back_inserter(nodes));
    }
    // Even depths run in the layout's own direction.
    const Axes axes{(layout.Direction == Direction::Horizontal) == (_items.front().Argument.Depth % 2 == 0)};
    Vec2 size(layout.Width, layout.Height);
    Vec2 content = Measure(nodes, axes, size);
    // An open side takes the size of the content, and measuring again gives ratios and weights a
    // real length to divide.
    if (size.x <= 0 || size.y <= 0) {
        size = {size.x > 0 ? size.x : content.x, size.y > 0 ? size.y : content.y};
        content = Measure(nodes, axes, size);
    }

    const Vec2 pivot = engine::ui::FractionsOf(layout.Pivot);
    // With 100 to spare and a pivot of 0.5 the block moves by 50. Content larger than the room
    // makes this negative and moves it the other way.
    const Vec2 free = size - content;
    Arrange(nodes, axes, {0, -size.y, size.x, size.y}, {free.x * pivot.x, -free.y * (1 - pivot.y)});

    Vec2 origin(0);
    if (Widget* parent = GetParentWidget()) {
        // Resized before its rectangle is read, because the items are placed from the upper left
        // corner of the new one.
        parent->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
        const Rect area = parent->LocalRect();
        origin = {area.X, area.Top()};
    }
    Show(nodes, origin);
    return size;
}

void RectLayout::UpdateOnSizeChange(engine::Component& owner, std::function<void()> onPostUpdate) {
    Widget* parent = GetParentWidget();
    if (!parent)
        return;
    // Removing first keeps a repeated call from adding a second handler. The handler holds a plain
    // pointer to this layout, which must therefore live as long as the owner.
    parent->Changed.Remove(owner);
    parent->Changed.Add(owner, [this, last = Vec2(0), onPostUpdate = std::move(onPostUpdate)](Widget* changed) mutable {
        const Vec2 size = changed->LocalSize();
        // The size is stored before the layout runs, since that resizes this same widget: hearing
        // of the same size again ends here.
        if (std::exchange(last, size) == size)
            return;
        UpdateLayout(size.x, size.y);
        if (onPostUpdate)
            onPostUpdate();
    });
}

// A square screen, or one that stands without items in _portrait, uses _landspace.
RectLayout& RectLayoutComponent::GetCurrentLayout() {
    const engine::Device& screen = engine::Device::Current();
    return screen.Height() > screen.Width() && _portrait.HasItems() ? _portrait : _landspace;
}

// Beside each root layout: renews it once the interface has its new shape.
class RootLayoutRenewal : public engine::Component, public IScreenResizeReceiver {
public:
    void OnChangeScreenSize() override {
        if (auto* layout = Object().Get<RectLayoutComponent>(); layout && layout->IsActive())
            layout->UpdateLayout();
    }
    REFLECTED_COMPONENT(RootLayoutRenewal)
};
REFLECT_COMPONENT(RootLayoutRenewal, engine::Component, FIELDS(), CALLS())

void RectLayoutComponent::OnCreate() {
    if (_isRoot)
        Object().GetOrAdd<RootLayoutRenewal>();
}

void RectLayoutComponent::OnEnable() {
    if (_layoutOnActivate)
        UpdateLayout();
}

void RectLayoutComponent::OnParentChanged() {
    const Widget* parent = ParentWidget();
    if (!parent)
        return;
    const Vec2 size = parent->LocalSize();
    // Stored first, so that the same size reported during or after the layout does not start it
    // again.
    if (std::exchange(_prevSize, size) != size)
        UpdateLayout(size.x, size.y);
}
