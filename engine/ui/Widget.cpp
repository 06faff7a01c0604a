/*
 * Holds the size, pivot, colour and depth of a rectangle and its tie to the panel that draws it.
 * Setters store the value and raise flags on the widget or its panel, and the geometry is made
 * later in Fill. Inspect settles anchors and size, compares place and alpha with those it saw
 * last, and tells the listeners of Changed. UpdatePanel moves the widget from panel to panel when
 * it is enabled, gets another parent or is given a panel of its own.
 */
#include "engine/ui/Widget.h"

#include <cmath>
#include <utility>

#include "engine/objects/ReflectComponent.h"
#include "engine/render/MaterialValues.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Space.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

REFLECT_ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
REFLECT_ENUM(Aspect, Free, ByWidth, ByHeight)
REFLECT_COMPONENT(Widget, RectBase,
                  FIELDS((_width, "Width"), (_height, "Height"), (_pivot, "Pivot"), (_keepAspect, "KeepAspect"),
                         (_aspectRatio, "AspectRatio"), (_color, "Color"), (_depth, "Depth"), (_drawPanel, "DrawPanel"),
                         FillGeometry),
                  CALLS(CheckLayer))

Vec2 FractionsOf(Pivot pivot) {
    // Relies on the pivots being numbered in rows of three from the top left. Right is 5: 5 % 3 is
    // 2 and gives x = 1, 5 / 3 is 1 and gives y = 0.5.
    const int place = static_cast<int>(pivot);
    return {static_cast<float>(place % 3) / 2, 1 - static_cast<float>(place / 3) / 2};
}

Widget::~Widget() = default;

void Widget::SetDimensions(int width, int height) {
    // The side that leads decides the other: by width, with a ratio of 2, a width of 101 gives a
    // height of 51, whatever height was passed.
    if (_keepAspect != Aspect::Free && _aspectRatio > 0) {
        if (_keepAspect == Aspect::ByWidth)
            height = static_cast<int>(std::lround(static_cast<float>(width) / _aspectRatio));
        else
            width = static_cast<int>(std::lround(static_cast<float>(height) * _aspectRatio));
    }
    width = std::max(width, 0);
    height = std::max(height, 0);
    if (width == _width && height == _height)
        return;
    _width = width;
    _height = height;
    // A new size is also announced through Changed at the next Inspect, unlike a new colour, which
    // only asks for a refill.
    _isChangeDue = true;
    MarkChanged();
}

void Widget::SetPivot(engine::ui::Pivot pivot) {
    if (pivot == _pivot)
        return;
    // Taken before _pivot changes, since it needs the old offset. From Center to TopLeft, a widget
    // of 100 by 50 shifts by (-50, 25); turned and scaled like the widget, this keeps the picture
    // where it was.
    const Vec2 shift = (FractionsOf(pivot) - PivotOffset()) * LocalSize();
    _pivot = pivot;
    Place().SetLocalPosition(Place().LocalPosition() +
                             Place().LocalRotation() * (Vec3(shift, 0) * Place().LocalScale()));
    MarkChanged();
}

Rect Widget::LocalRect() const {
    const Vec2 size = LocalSize();
    const Vec2 low = -PivotOffset() * size;
    return {low.x, low.y, size.x, size.y};
}

void Widget::SetColor(const engine::Color& color) {
    if (color == _color)
        return;
    _color = color;
    MarkChanged();
}

void Widget::SetDepth(int depth) {
    if (depth == _depth)
        return;
    _depth = depth;
    // Depth touches only the order in the panel, so the geometry needs no refill.
    if (_panel)
        _panel->_isOrderDue = true;
}

// Lengths are whole units, cut towards zero; what falls short of one only by rounding counts in full.
void Widget::Fit(const Fitting& fitting) {
    // So 99.995 gives 100, but 99.5 gives 99.
    const auto whole = [](float length) { return static_cast<int>(length + 0.01f); };
    SetDimensions(fitting.ResizesX ? whole(fitting.To.Width) : _width,
                  fitting.ResizesY ? whole(fitting.To.Height) : _height);
    const Vec2 place = fitting.To.At(PivotOffset());
    Vec3 position = Place().LocalPosition();
    if (fitting.MovesX)
        position.x = place.x;
    if (fitting.MovesY)
        position.y = place.y;
    Place().SetLocalPosition(position);
}

Panel* Widget::DrawPanel() const {
    return _drawPanel;
}

void Widget::SetDrawPanel(Panel* panel) {
    // The panel that would be found anyway is stored as none, so that the widget goes on following
    // its parents when it is moved under another panel.
    _drawPanel = panel == Object().GetInParent<Panel>() ? nullptr : panel;
    if (IsActive())
        UpdatePanel();
}

bool Widget::IsVisible() {
    return IsActive() && _panel && _panel->IsActive() && FinalAlpha() > FaintestAlpha;
}

void Widget::MarkChanged() {
    _isFillDue = true;
    if (_panel)
        _panel->_areFillsDue = true;
}

void Widget::MarkStale() {
    _isStale = true;
    if (_panel)
        _panel->_hasStale = true;
}

void Widget::OnFill(Verts&, Uvs&, Colors&) {}

void Widget::Fill() {
    // Comes before the test of FillGeometry: with filling switched off, Geo keeps what it holds
    // and the panel is still told that it is stale.
    MarkStale();
    ++Interface::Done.FilledWidgets;
    if (!FillGeometry)
        return;
    Geo.Clear();
    OnFill(Geo.Verts, Geo.Uvs, Geo.Colors);
    PostFill(this, static_cast<int>(PictureBegin(Geo.Verts)), Geo.Verts, Geo.Uvs, Geo.Colors);
}

void Widget::OnEnable() {
    RectBase::OnEnable();
    _isChangeDue = _isFillDue = true;
    UpdatePanel();
}

void Widget::OnDisable() {
    if (_panel)
        _panel->Remove(*this);
    // The alpha drops to 0, so that Inspect sees a change when the widget shows again. Listeners
    // hear of the disappearance only if it was visible, and not while its object is being
    // destroyed.
    if (std::exchange(_drawnAlpha, 0.0f) > FaintestAlpha && !Object().IsDestroyed())
        Changed(this);
}

void Widget::ParentHasChanged() {
    RectBase::ParentHasChanged();
    if (IsActive())
        UpdatePanel();
}

void Widget::CheckLayer() {
    if (_panel)
        Object().SetLayer(_panel->Object().Layer());
}

void Widget::UpdatePanel() {
    Panel* panel = _drawPanel ? _drawPanel.Get() : Object().GetInParent<Panel>();
    if (!panel)
        Homeless().emplace_back(this);
    if (panel == _panel)
        return;
    // Leaves the old panel before entering the new one, also when there is no new one.
    if (_panel)
        _panel->Remove(*this);
    if (panel)
        panel->Add(*this);
}

// Those that no panel draws: things are often made first and laid into their place then.
std::vector<Ref<Widget>>& Widget::Homeless() {
    static std::vector<Ref<Widget>> widgets;
    return widgets;
}

// A number that changes when the object moves in the panel or comes to lie elsewhere in the hierarchy. None when the
// panel is not above it any more.
std::optional<std::uint32_t> Widget::PlaceKey() const {
    std::uint32_t key = 0;
    const auto add = [&](const SceneObject& object) {
        // The multiplication makes the order of the objects count, not only which ones they are;
        // the unsigned result may wrap.
        key = (key ^ object.Slot()) * 16777619u + object.Place().Changes();
    };
    const SceneObject* panel = &_panel->Object();
    const SceneObject* object = &Object();
    for (; object && object != panel; object = object->Parent())
        add(*object);
    // The search ran past the top without meeting the panel. That is allowed only for a panel set
    // by SetDrawPanel, and then the panel's own chain is added, so that a move on either side
    // changes the key.
    if (!object) {
        if (!_drawPanel)
            return std::nullopt;
        for (object = panel; object; object = object->Parent())
            add(*object);
    }
    return key;
}

// Needs a panel, as PlaceKey reads it unchecked. Anchors and size come first because they can move
// the object and so change the key. The result is true when the widget changed panels or listeners
// ran.
bool Widget::Inspect(int stamp) {
    if (AreAnchorsDue())
        UpdateAnchors();
    if (_isFillDue)
        SettleSize();
    const auto key = PlaceKey();
    if (key != _placeKey) {
        const Panel* before = _panel;
        ParentHasChanged();
        // The key is not stored here, so the next Inspect compares the place afresh for the new
        // panel.
        if (_panel != before)
            return true;
        _placeKey = key;
        _isChangeDue = _panel->_hasMoved = true;
        MarkStale();
    }
    const float alpha = _panel->IsActive() ? CalculateFinalAlpha(stamp) : 0;
    if (alpha != _drawnAlpha) {
        // Only crossing FaintestAlpha counts as a change for listeners; a fade that stays above it
        // just asks for a refill.
        _isChangeDue |= (alpha > FaintestAlpha) != (_drawnAlpha > FaintestAlpha);
        _drawnAlpha = alpha;
        MarkChanged();
    }
    // The flag is cleared even if nobody listens, and before the call, so that a change made by a
    // listener stays due for the next Inspect.
    if (!std::exchange(_isChangeDue, false) || Changed.IsEmpty())
        return false;
    Changed(this);
    return true;
}

Rect AreaOf(const SceneObject& object, const SceneObject& space) {
    // The first corner replaces these zeros, otherwise the area would always take in the origin of
    // the space. With no widgets they remain, and the area has no size.
    Vec2 low(0), high(0);
    bool isFirst = true;
    for (Widget* widget : object.GetAllInChildren<Widget>()) {
        widget->SettleSize();
        for (const Vec3& corner : widget->LocalCorners()) {
            const auto point = Vec2(Convert(corner, &widget->Object(), &space));
            low = isFirst ? point : glm::min(low, point);
            high = isFirst ? point : glm::max(high, point);
            isFirst = false;
        }
    }
    return Rect::Between(low, high);
}
}
