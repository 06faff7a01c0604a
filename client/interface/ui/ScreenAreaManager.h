#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "core/KSingleton.h"
#include "core/Maths.h"
#include "engine/math/Rect.h"
#include "engine/types/Reflect.h"

namespace engine::ui {
class Widget;
}
class ScreenAreaMask;

// What takes room on the screen, what matters most first. Who looks for room keeps clear of his own kind and of those
// before it.
enum class ScreenAreaKind {
    Hud,     // buttons and gauges, which stay where they are
    Menu,    // of what was touched, and the box of who tells something
    News,    // cards that come and go
    Person,  // who speaks, and the player himself
    Speech,  // bubbles
    Sign,    // names and marks of things in the world
};
REFLECTED_ENUM(ScreenAreaKind)

// Keeps the free space of the screen. Whatever takes some carries a ScreenAreaMask; what may move asks that for room.
// Signs for what lies outside the screen run along the border of what the HUD leaves free. The middle of the screen is
// (0, 0).
class ScreenAreaManager : public KSingleton<ScreenAreaManager> {
public:
    void Add(ScreenAreaMask& mask);
    void Remove(const ScreenAreaMask& mask);
    void SetDirty() { _isDirty = _isDirtyCurves = true; }

    const std::vector<engine::Vec2>& GetPoints();  // the outline, counterclockwise
    // Where the smoothed outline lies in a direction: in degrees, counterclockwise from the right.
    engine::Vec2 GetBorder(float angle);

    // The middle of the free place for something as large as `wished` that lies nearest to it, and not far from where
    // it is now. Nothing if there is none whose middle lies within `reach` of the wished one, sideways and upwards.
    std::optional<engine::Vec2> FindRoom(const engine::Rect& wished, ScreenAreaKind kind, const ScreenAreaMask* asker,
                                         engine::Vec2 from, float reach);
    // For a sign that has to stand exactly there: nothing lies below it but the world and other signs. What the asker
    // holds himself doesn't count.
    bool IsFree(engine::Vec2 place, engine::Vec2 size = {56, 64}, const engine::SceneObject* asker = nullptr);
    engine::Rect Bounds() const;  // of the screen, without notches and a menu that stays open at its side
    void Take(const ScreenAreaMask& mask, const std::optional<engine::Rect>& area);  // from now on, or none

    void OnFrame() override { _isTakenDue = true; }

protected:
    void OnAwake() override;

private:
    // A corner of the free rectangle, or one that a mask cuts into it.
    struct Point {
        engine::Vec2 Pos{0};
        bool Base = false;
        int Dir = 0;  // the quarter of the screen: upper right, upper left, lower left, lower right
        bool IsCovered = false;
    };
    // The middle of an edge.
    struct CurvePoint {
        engine::Vec2 Pos{0};
        engine::Vec2 Vector{0};
        float Power = 0;  // half the edge's length
        float Angle = 0;
    };

    struct Taken {
        const ScreenAreaMask* Mask = nullptr;
        ScreenAreaKind Kind{};
        engine::Rect Area;
    };

    void RefreshTaken();
    void RefreshPoints();
    void RefreshCurves();
    void Cut(engine::Rect& free, const engine::Rect& mask);
    void DropCoveredPoints(const engine::Rect& free);
    void BuildOutline(const engine::Rect& free);

    std::vector<engine::Ref<ScreenAreaMask>> _masks;
    std::vector<Taken> _taken;  // in this frame
    bool _isTakenDue = true;
    bool _isDirty = true;
    bool _isDirtyCurves = true;
    std::vector<Point> _points;
    std::vector<engine::Vec2> _results;
    std::vector<CurvePoint> _curvePoints;
    std::vector<Utils::Maths::BezierCurve4> _curves;
};

// Beside a widget that takes a part of the screen away.
class ScreenAreaMask : public engine::Component {
public:
    static constexpr float Anywhere = std::numeric_limits<float>::max();

    engine::ui::Widget* Widget() const;
    ScreenAreaKind Kind() const { return _kind; }
    void SetKind(ScreenAreaKind kind) { _kind = kind; }
    bool IsVisible() const { return _isVisible; }
    engine::Rect Area() const;  // of the widget on the screen

    // To be called in each frame by whoever places the widget: it goes where it is wished, or as near as there is room.
    // What has to give way glides aside. False if there is no room within `reach`; who takes any place always gets one.
    bool Settle(engine::Vec2 wished, float reach = Anywhere);
    void Cover(const engine::Rect& area);  // around the object above: for a widget that only keeps others away

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ScreenAreaMask)

private:
    ScreenAreaKind _kind = ScreenAreaKind::Hud;
    engine::Ref<engine::ui::Widget> _widget;
    bool _isDirty = true;
    bool _isVisible = false;
    std::optional<engine::Vec2> _aside;  // how far it has gone from where it is wished
};
