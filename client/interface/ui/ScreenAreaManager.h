#pragma once

#include <vector>

#include "core/KSingleton.h"
#include "core/Maths.h"
#include "engine/math/Rect.h"

namespace engine::ui {
class Widget;
}
class ScreenAreaMask;

// Knows which part of the screen nothing of the HUD covers, so that signs for what lies outside the screen can run
// along its border. Parts of the HUD that count carry a ScreenAreaMask. The middle of the screen is (0, 0).
class ScreenAreaManager : public KSingleton<ScreenAreaManager> {
public:
    void Add(ScreenAreaMask& mask);
    void Remove(const ScreenAreaMask& mask);
    void SetDirty() { _isDirty = _isDirtyCurves = true; }

    const std::vector<engine::Vec2>& GetPoints();  // the outline, counterclockwise
    // Where the smoothed outline lies in a direction: in degrees, counterclockwise from the right.
    engine::Vec2 GetBorder(float angle);
    bool IsFree(const engine::Rect& area) const;  // no part of the HUD that counts lies there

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

    static engine::Rect AreaOf(const ScreenAreaMask& mask);
    void RefreshPoints();
    void RefreshCurves();
    void Cut(engine::Rect& free, const engine::Rect& mask);
    void DropCoveredPoints(const engine::Rect& free);
    void BuildOutline(const engine::Rect& free);

    std::vector<engine::Ref<ScreenAreaMask>> _masks;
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
    engine::ui::Widget* Widget() const { return _widget; }
    bool IsVisible() const { return _isVisible; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ScreenAreaMask)

private:
    engine::Ref<engine::ui::Widget> _widget;
    bool _isDirty = true;
    bool _isVisible = false;
};
