#pragma once

#include <functional>
#include <optional>

#include "engine/events/Signal.h"
#include "engine/math/Rect.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"

namespace engine::ui {

class Panel;

enum class ScrollMovement { Horizontal, Vertical, Unrestricted };
REFLECTED_ENUM(ScrollMovement)

// Sits beside a clipping panel and scrolls it by touch: dragged, with a swing after the release, and back when it went
// too far. Touches arrive through a HitBox of its own object or a DragForwarder of whatever lies on it.
class DragScrollView : public Component, public TouchHandler {
public:
    ScrollMovement Movement = ScrollMovement::Vertical;
    Pivot ContentsPivot = Pivot::TopLeft;  // where contents that are smaller than the panel rest, and where they begin

    // What can be scrolled through, in the panel's space: measured from the widgets in it until code fixes it.
    Rect Bounds() const;
    void SetBounds(const std::optional<Rect>& bounds) { _bounds = bounds; }

    // The way that it will still coast, in units of the world, in which the whole interface is 2 high.
    Vec3 Momentum{0};

    void Press(bool isDown);
    void Drag(Vec2 delta);  // units of the interface
    void StopSpring();
    void ResetPosition();                  // to the beginning
    void SetDragAmount(float x, float y);  // from 0 at the left and top to 1
    void UpdateScrollBars(bool measuresBounds = false);
    engine::ui::Panel* Panel() const;
    bool IsDragged() const { return _isPressed; }

    // The moving part of each bar; its parent's widget is the groove.
    Ref<Widget> HorizontalBar, VerticalBar;

    Signal<> DragStarted, DragFinished;
    Signal<> MomentumMoved;
    Signal<> Stopped;  // the swing is over

    // May change how far a drag moves the contents, in units of the world.
    static Signal<Vec3&> PreDrag;

    void OnPress(bool isDown) override { Press(isDown); }
    void OnDrag(Vec2 delta) override { Drag(delta); }
    void OnScroll(float steps) override;
    void OnEnable() override;
    void OnFirstFrame() override { UpdateScrollBars(); }
    void OnLateFrame() override;

    REFLECTED_COMPONENT(DragScrollView)

private:
    void Move(Vec2 by);    // the panel one way, its clip offset the other
    Vec2 WayBack() const;  // what the contents lack to fill the view
    Vec2 OnlyMovable(Vec2 way) const;
    float WorldScale() const;
    void SpringBack();

    std::optional<Rect> _bounds;
    bool _isPressed = false;
    bool _hasMoved = false;
    Vec2 _velocity{0};  // units of the interface a second
    double _last = 0;
};

// On things that lie in a scroll view: dragging them scrolls it.
class DragForwarder : public Component, public TouchHandler {
public:
    Ref<DragScrollView> Target;  // the next one above the object, unless given

    void OnPress(bool isDown) override;
    void OnDrag(Vec2 delta) override;
    void OnScroll(float steps) override;
    void OnDisable() override;

    REFLECTED_COMPONENT(DragForwarder)

private:
    DragScrollView* View() const;

    bool _isPressed = false;
};

// Moves a panel to a place, fast at first, together with its clip offset. It closes the share 1 - e^(-Strength x time)
// of the way and ends exactly there.
class PanelSpring : public Component {
public:
    Vec3 Target{0};  // beside the parent
    float Strength = 10;
    Signal<> Arrived;  // it is disabled by then

    static PanelSpring& Begin(SceneObject& panel, const Vec3& target, float strength);

    void OnEnable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PanelSpring)

private:
    double _last = 0;
};
}
