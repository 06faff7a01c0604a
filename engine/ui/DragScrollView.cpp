/*
 * Scrolls a panel by moving its object one way and its clip offset the other. Press, Drag and
 * OnScroll take the input; drags move the panel at once, while a release or the wheel leaves
 * Momentum that OnLateFrame spends over the next frames. When contents end up beyond their limits,
 * SpringBack hands the rest of the way to a PanelSpring on the same object. Speeds and moves are
 * in units of the interface, Momentum in units of the world, and WorldScale converts between them.
 */
#include "engine/ui/DragScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Space.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/UiTypes.h"
#include "engine/ui/text/Font.h"

namespace engine::ui {

REFLECT_ENUM(ScrollMovement, Horizontal, Vertical, Unrestricted)
REFLECT_COMPONENT(DragScrollView, Component, FIELDS(Movement, ContentsPivot, HorizontalBar, VerticalBar),
                  CALLS(ResetPosition))
REFLECT_COMPONENT(DragForwarder, Component, FIELDS(Target), CALLS())
REFLECT_COMPONENT(PanelSpring, Component, FIELDS(Target, Strength), CALLS())

Signal<Vec3&> DragScrollView::PreDrag;

namespace {

constexpr float CoastSeconds = 0.325f;  // in which the swing loses two thirds of its speed
constexpr float FlickSeconds = 0.05f;   // over which the speed of the finger is taken
constexpr float ShortestWay = 0.5f;     // units of the interface that are worth a frame
constexpr float BeyondTheEnd = 0.5f;    // how much of a drag still counts there
constexpr float BackStrength = 13;
constexpr float WheelStep = 90;  // units of the interface

// The share of a way to close in this time. Being exponential, it gives two short frames the same
// result as one long one: 0.05 s at 20 per second closes 1 - 1/e, about 63%.
float ShareAfter(double seconds, float perSecond) {
    return 1 - std::exp(-static_cast<float>(seconds) * perSecond);
}

void MovePanel(SceneObject& object, Vec2 by) {
    object.Place().SetLocalPosition(object.Place().LocalPosition() + Vec3(by, 0));
    // The opposite clip offset keeps the visible window in place while the contents pass beneath
    // it.
    if (auto* panel = object.Get<Panel>())
        panel->SetClipOffset(panel->ClipOffset() - by);
}
}

engine::ui::Panel* DragScrollView::Panel() const {
    return Object().Get<engine::ui::Panel>();
}

Rect DragScrollView::Bounds() const {
    return _bounds ? *_bounds : AreaOf(Object(), Object());
}

float DragScrollView::WorldScale() const {
    const UiRoot* root = UiRoot::Of(Object());
    return root ? root->Place().LocalScale().y : 1;
}

Vec2 DragScrollView::OnlyMovable(Vec2 way) const {
    return {Movement == ScrollMovement::Vertical ? 0 : way.x, Movement == ScrollMovement::Horizontal ? 0 : way.y};
}

void DragScrollView::Move(Vec2 by) {
    if (by == Vec2(0))
        return;
    MovePanel(Object(), by);
    UpdateScrollBars();
}

namespace {
// The part of a panel in which contents rest.
Rect ViewOf(const Panel& panel) {
    Rect view = panel.LocalRect();
    if (panel.Clip == Clipping::SoftClip && panel.SoftBorderPadding) {
        view.X += panel.ClipSoftness.x;
        view.Y += panel.ClipSoftness.y;
        // Twice, because the soft border lies at both ends.
        view.Width -= 2 * panel.ClipSoftness.x;
        view.Height -= 2 * panel.ClipSoftness.y;
    }
    return view;
}
}

Vec2 DragScrollView::WayBack() const {
    const engine::ui::Panel* panel = Panel();
    if (!panel)
        return Vec2(0);
    const Rect view = ViewOf(*panel);
    const Rect contents = Bounds();
    const Vec2 rest = FractionsOf(ContentsPivot);
    Vec2 way(0);
    for (const int axis : {0, 1}) {
        // Contents that fit rest at the pivot. Larger ones may leave no gap at either end: with a
        // view from 0 to 100, contents from 30 to 230 must go -30, and contents from -150 to 50
        // must go +50. If they cover the view, the way stays 0.
        const float room = view.Size()[axis] - contents.Size()[axis];
        if (room >= 0)
            way[axis] = view.Min()[axis] + room * rest[axis] - contents.Min()[axis];
        else if (contents.Min()[axis] > view.Min()[axis])
            way[axis] = view.Min()[axis] - contents.Min()[axis];
        else if (contents.Max()[axis] < view.Max()[axis])
            way[axis] = view.Max()[axis] - contents.Max()[axis];
    }
    return OnlyMovable(way);
}

void DragScrollView::StopSpring() {
    if (auto* spring = Object().Get<PanelSpring>())
        spring->SetEnabled(false);
}

// Ends at whole pixels, where letters are sharp.
void DragScrollView::SpringBack() {
    const Vec2 way = WayBack();
    const float pixels = Font::PixelsPerUnit();
    Vec3 target = Place().LocalPosition() + Vec3(way, 0);
    // At 2 pixels per unit, 10.3 becomes round(20.6) / 2 = 10.5.
    target = {std::round(target.x * pixels) / pixels, std::round(target.y * pixels) / pixels, target.z};
    // A way too short to animate is taken at once, which also brings a panel already in place to
    // whole pixels.
    if (glm::length(way) > ShortestWay)
        PanelSpring::Begin(Object(), target, BackStrength);
    else
        Move(Vec2(target - Place().LocalPosition()));
}

void DragScrollView::Press(bool isDown) {
    // A repeated press or release changes nothing.
    if (isDown == std::exchange(_isPressed, isDown))
        return;
    if (isDown) {
        StopSpring();
        _velocity = Vec2(0);
        _hasMoved = false;
        // Touching contents that still coast ends the swing, so its listeners are told here.
        if (std::exchange(Momentum, Vec3(0)) != Vec3(0))
            Stopped();
        return;
    }
    if (!IsActive())
        return;
    // A tap without a drag raises neither DragStarted nor DragFinished, but a spring that the
    // press stopped must be resumed.
    if (!_hasMoved)
        return SpringBack();
    // The whole way still to go, not a speed. OnLateFrame begins at Momentum / CoastSeconds, which
    // is the finger's speed: 400 units a second leave 130 units to coast.
    Momentum = Vec3(_velocity * (CoastSeconds * WorldScale()), 0);
    if (glm::length(WayBack()) > ShortestWay) {
        Momentum = Vec3(0);
        SpringBack();
    }
    DragFinished();
    // With a swing ahead, OnLateFrame raises Stopped later.
    if (Momentum == Vec3(0))
        Stopped();
}

void DragScrollView::Drag(Vec2 delta) {
    if (!IsActive() || !_isPressed)
        return;
    const float scale = WorldScale();
    Vec3 offset(delta * scale, 0);
    // Listeners see and change units of the world, hence the conversion before and after.
    PreDrag(offset);
    Vec2 way = OnlyMovable(Vec2(offset) / scale);
    if (!std::exchange(_hasMoved, true))
        DragStarted();
    // The lower limit keeps a frame of no length from dividing by zero.
    const double elapsed = std::max(Time::Delta, 1.0f / 240);
    // Blends in the newest speed by the frame's length. It uses the way before the halving below,
    // so resistance at the end does not slow the measured finger.
    _velocity = glm::mix(_velocity, way / static_cast<float>(elapsed), ShareAfter(elapsed, 1 / FlickSeconds));
    if (glm::length(WayBack()) > ShortestWay)
        way *= BeyondTheEnd;
    Move(way);
}

void DragScrollView::OnScroll(float steps) {
    StopSpring();
    const bool isSideways = Movement == ScrollMovement::Horizontal;
    const Vec2 way = Vec2(isSideways ? steps : 0, isSideways ? 0 : -steps) * WheelStep;
    // Adds to what is left, so quick steps of the wheel build up; each is worth 90 units in all.
    Momentum += Vec3(way * WorldScale(), 0);
}

void DragScrollView::OnEnable() {
    // Time spent disabled must not count as one long frame.
    _last = RealTime();
    _isPressed = false;
}

void DragScrollView::OnLateFrame() {
    const double elapsed = RealTime() - std::exchange(_last, RealTime());
    if (_isPressed) {
        // The rate is 10 a second: after 0.1 s of rest about 37% of the speed is left.
        _velocity *= 1 - ShareAfter(elapsed, 0.5f / FlickSeconds);  // a finger that rests takes the swing out of it
        return;
    }
    if (Momentum == Vec3(0))
        return;
    const float scale = WorldScale();
    // A frame of 1/60 s takes about 5% of what remains, so the steps shrink and add up to the
    // first Momentum.
    const Vec3 step = Momentum * ShareAfter(elapsed, 1 / CoastSeconds);
    Momentum -= step;
    Move(OnlyMovable(Vec2(step) / scale));
    MomentumMoved();
    const bool isTooFar = glm::length(WayBack()) > ShortestWay;
    // Coasting goes on while the contents are within their limits and more than half a unit
    // remains.
    if (!isTooFar && glm::length(Momentum) > ShortestWay * scale)
        return;
    Momentum = Vec3(0);
    SpringBack();
    Stopped();
}

void DragScrollView::ResetPosition() {
    const Vec2 begin = FractionsOf(ContentsPivot);
    // The pivot's height counts from the bottom, the drag amount from the top.
    SetDragAmount(begin.x, 1 - begin.y);
}

void DragScrollView::SetDragAmount(float x, float y) {
    const engine::ui::Panel* panel = Panel();
    if (!panel)
        return;
    StopSpring();
    Momentum = Vec3(0);
    const Rect view = ViewOf(*panel);
    const Rect contents = Bounds();
    const Vec2 share{x, 1 - y};
    const Vec2 pivot = FractionsOf(ContentsPivot);
    Vec2 way;
    for (const int axis : {0, 1}) {
        const float room = view.Size()[axis] - contents.Size()[axis];
        // For contents larger than the view, room is negative: a view from 0 to 100 and contents
        // 300 long give -200, so a share of 0.5 puts their start at -100. Contents that fit ignore
        // the share.
        way[axis] = view.Min()[axis] + room * (room >= 0 ? pivot[axis] : share[axis]) - contents.Min()[axis];
    }
    Move(OnlyMovable(way));
}

void DragScrollView::UpdateScrollBars(bool measuresBounds) {
    if (measuresBounds)
        _bounds.reset();
    const engine::ui::Panel* panel = Panel();
    if (!panel || (!HorizontalBar && !VerticalBar))
        return;
    const Rect view = ViewOf(*panel);
    const Rect contents = Bounds();
    for (const auto& [bar, axis] : {std::pair{HorizontalBar.Get(), 0}, std::pair{VerticalBar.Get(), 1}}) {
        const SceneObject* grooveObject = bar ? bar->Object().Parent() : nullptr;
        const auto* groove = grooveObject ? grooveObject->Get<Widget>() : nullptr;
        if (!groove)
            continue;
        // At least 1, since the next line divides by it.
        const float length = std::max(contents.Size()[axis], 1.0f);
        // A view of 100 over contents of 400 gives a share of 0.25, so a groove of 200 gets a bar
        // of 50. The lower limit keeps the bar from shrinking to nothing.
        const float share = std::clamp(view.Size()[axis] / length, 0.08f, 1.0f);
        const float hidden = length - view.Size()[axis];
        // In that example 300 are hidden; contents that start 150 before the view put the bar
        // halfway.
        const float at = hidden > 0 ? std::clamp((view.Min()[axis] - contents.Min()[axis]) / hidden, 0.0f, 1.0f) : 0;
        const Rect all = groove->LocalRect();
        const auto barLength = static_cast<int>(all.Size()[axis] * share);
        bar->SetVisible(share < 1);
        bar->SetDimensions(axis == 0 ? barLength : bar->Width(), axis == 0 ? bar->Height() : barLength);
        Vec3 position = bar->Place().LocalPosition();
        // The bar's position is that of its pivot, so the pivot's part of the length is added to
        // the bar's lower end.
        position[axis] = all.Min()[axis] + (all.Size()[axis] - static_cast<float>(barLength)) * at +
                         static_cast<float>(barLength) * bar->PivotOffset()[axis];
        bar->Place().SetLocalPosition(position);
    }
}

DragScrollView* DragForwarder::View() const {
    return Target ? Target.Get() : Object().GetInParent<DragScrollView>();
}
void DragForwarder::OnDisable() {
    if (_isPressed)
        OnPress(false);  // nobody else will tell the view
}
void DragForwarder::OnPress(bool isDown) {
    _isPressed = isDown;
    if (auto* view = View())
        view->Press(isDown);
}
void DragForwarder::OnDrag(Vec2 delta) {
    if (auto* view = View())
        view->Drag(delta);
}
void DragForwarder::OnScroll(float steps) {
    if (auto* view = View())
        view->OnScroll(steps);
}

PanelSpring& PanelSpring::Begin(SceneObject& panel, const Vec3& target, float strength) {
    auto& spring = panel.GetOrAdd<PanelSpring>();
    spring.Target = target;
    spring.Strength = strength;
    // Listeners of an earlier journey are dropped, so connect to Arrived after this call.
    spring.Arrived.Clear();
    spring.SetEnabled(true);
    return spring;
}

void PanelSpring::OnEnable() {
    _last = RealTime();
}

void PanelSpring::OnLateFrame() {
    const double elapsed = RealTime() - std::exchange(_last, RealTime());
    const Vec2 way = Vec2(Target - Place().LocalPosition());
    const bool hasArrived = glm::length(way) < ShortestWay;
    // The last step takes the whole rest, which ends the approach exactly at the target. Depth is
    // left alone.
    MovePanel(Object(), hasArrived ? way : way * ShareAfter(elapsed, Strength));
    if (auto* view = Object().Get<DragScrollView>())
        view->UpdateScrollBars();
    if (!hasArrived)
        return;
    // Before the signal, or it would switch off a spring that a listener had started again.
    SetEnabled(false);
    Arrived();
}
}
