#include "ui/ScreenAreaManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Space.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widget.h"
#include "ui/UIManager.h"

using engine::Rect;
using engine::Vec2;
using engine::Vec3;

REFLECT_COMPONENT(ScreenAreaMask, engine::Component, FIELDS(), CALLS())

namespace {

float AngleOf(Vec2 point) {
    return Utils::Maths::PositiveAngDeg(glm::degrees(std::atan2(point.y, point.x)));
}

Rect Grown(const Rect& rect, float by) {
    return {rect.X - by, rect.Y - by, rect.Width + 2 * by, rect.Height + 2 * by};
}

// The corner of a rectangle that lies outermost in a quarter of the screen.
Vec2 OuterCorner(const Rect& rect, int quarter) {
    constexpr Vec2 Fractions[] = {{1, 1}, {0, 1}, {0, 0}, {1, 0}};
    return rect.At(Fractions[quarter]);
}
Vec2 InnerCorner(const Rect& rect, int quarter) {
    return OuterCorner(rect, (quarter + 2) % 4);
}

Rect Spanned(Vec2 a, Vec2 b) {
    return Rect::Between(glm::min(a, b), glm::max(a, b));
}
}

void ScreenAreaManager::OnAwake() {
    UIManager::ScreenResized.Add(*this, &ScreenAreaManager::SetDirty);
}

void ScreenAreaManager::Add(ScreenAreaMask& mask) {
    if (std::find(_masks.begin(), _masks.end(), &mask) == _masks.end())
        _masks.emplace_back(&mask);
    SetDirty();
}

void ScreenAreaManager::Remove(const ScreenAreaMask& mask) {
    std::erase_if(_masks, [&](const auto& known) { return !known || known == &mask; });
    SetDirty();
}

const std::vector<Vec2>& ScreenAreaManager::GetPoints() {
    if (std::exchange(_isDirty, false))
        RefreshPoints();
    return _results;
}

Rect ScreenAreaManager::AreaOf(const ScreenAreaMask& mask) {
    const engine::SceneObject& object = mask.Object();
    const auto* root = engine::ui::UiRoot::Of(object);
    const auto corners = mask.Widget()->LocalCorners();
    const auto toRoot = [&](const Vec3& corner) {
        return Vec2(engine::ui::Convert(corner, &object, root ? &root->Object() : nullptr));
    };
    return Spanned(toRoot(corners[0]), toRoot(corners[2]));
}

bool ScreenAreaManager::IsFree(const Rect& area) const {
    return std::ranges::none_of(_masks, [&area](const auto& mask) {
        if (!mask || !mask->IsVisible())
            return false;
        const Rect covered = AreaOf(*mask);
        return covered.X < area.Right() && area.X < covered.Right() && covered.Y < area.Top() && area.Y < covered.Top();
    });
}

void ScreenAreaManager::RefreshPoints() {
    const Vec2 screen(UIManager::ScreenWidth(), UIManager::ScreenHeight());
    const Rect& safe = UIManager::SafeArea;
    Rect free = Rect::Between((safe.Min() - 0.5f) * screen, (safe.Max() - 0.5f) * screen);
    _points.clear();
    for (const auto& mask : _masks) {
        if (!mask || !mask->IsVisible())
            continue;
        Cut(free, AreaOf(*mask));
    }
    for (int quarter = 0; quarter < 4; ++quarter)
        _points.push_back({OuterCorner(free, quarter), true, quarter});
    DropCoveredPoints(free);
    std::stable_sort(_points.begin(), _points.end(),
                     [](const Point& a, const Point& b) { return AngleOf(a.Pos) < AngleOf(b.Pos); });
    BuildOutline(free);
}

// A mask within one quarter of the screen cuts out a corner; one across the middle of a side moves that side in.
void ScreenAreaManager::Cut(Rect& free, const Rect& mask) {
    const bool isAcrossX = mask.X <= 0 && mask.Right() > 0;
    const bool isAcrossY = mask.Y <= 0 && mask.Top() > 0;
    Vec2 low = free.Min();
    Vec2 high = free.Max();
    if (!isAcrossX && !isAcrossY) {
        const int quarter = mask.Y > 0 ? (mask.X > 0 ? 0 : 1) : (mask.X > 0 ? 3 : 2);
        _points.push_back({InnerCorner(mask, quarter), false, quarter});
    } else if (!isAcrossY) {
        mask.Y > 0 ? high.y = std::min(high.y, mask.Y) : low.y = std::max(low.y, mask.Top());
    } else if (!isAcrossX) {
        mask.X > 0 ? high.x = std::min(high.x, mask.X) : low.x = std::max(low.x, mask.Right());
    }
    free = Rect::Between(low, high);
}

// Those that lie behind the corner that another mask cuts out, or outside the free rectangle.
void ScreenAreaManager::DropCoveredPoints(const Rect& free) {
    const Rect outer = Grown(free, 1);
    const Rect inner = Grown(free, -1);
    for (const Point& cutting : _points) {
        if (cutting.Base || cutting.IsCovered)
            continue;
        const Rect covered = Spanned(cutting.Pos, OuterCorner(outer, cutting.Dir));
        for (Point& point : _points)
            point.IsCovered |=
                (!point.Base && !inner.Contains(point.Pos)) || (&point != &cutting && covered.Contains(point.Pos));
    }
    std::erase_if(_points, [](const Point& point) { return point.IsCovered; });
}

void ScreenAreaManager::BuildOutline(const Rect& free) {
    _results.clear();
    const std::size_t count = _points.size();
    for (std::size_t i = 0; i < count; ++i) {
        const Point& point = _points[i];
        const Point& before = _points[(i + count - 1) % count];
        const Point& after = _points[(i + 1) % count];
        if (point.Base) {
            _results.push_back(point.Pos);
            continue;
        }
        // The outline turns inwards at the free rectangle's edge, or at the corner that the neighbour cut out.
        const Vec2 edge = OuterCorner(free, point.Dir);
        const auto isStair = [&](const Point& other) { return !other.Base && other.Dir == point.Dir; };
        const Vec2 from = isStair(before) ? before.Pos : edge;
        const bool entersAlongX = point.Dir % 2 == 0;
        _results.push_back(entersAlongX ? Vec2(from.x, point.Pos.y) : Vec2(point.Pos.x, from.y));
        _results.push_back(point.Pos);
        if (!isStair(after))
            _results.push_back(entersAlongX ? Vec2(point.Pos.x, edge.y) : Vec2(edge.x, point.Pos.y));
    }
}

void ScreenAreaManager::RefreshCurves() {
    const std::vector<Vec2>& outline = GetPoints();
    const std::size_t count = outline.size();
    _curvePoints.clear();
    _curves.clear();
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 edge = outline[(i + 1) % count] - outline[i];
        const float length = glm::length(edge);
        const Vec2 middle = outline[i] + edge / 2.0f;
        _curvePoints.push_back({middle, length > 0 ? edge / length : Vec2(0), length / 2, AngleOf(middle)});
    }
    for (std::size_t i = 0; i < count; ++i) {
        const CurvePoint& from = _curvePoints[i];
        const CurvePoint& to = _curvePoints[(i + 1) % count];
        const float bend = std::min(from.Power, to.Power);
        _curves.push_back({from.Pos, from.Pos + from.Vector * bend, to.Pos - to.Vector * bend, to.Pos});
    }
}

Vec2 ScreenAreaManager::GetBorder(float angle) {
    if (std::exchange(_isDirtyCurves, false))
        RefreshCurves();
    angle = Utils::Maths::PositiveAngDeg(angle);
    for (std::size_t i = 0; i < _curves.size(); ++i) {
        const float from = _curvePoints[i].Angle;
        const float to = _curvePoints[(i + 1) % _curves.size()].Angle;
        const bool isHere = from < to ? from <= angle && angle < to : from <= angle || angle < to;
        if (!isHere)
            continue;
        const float span = to - from > 0 ? to - from : to - from + 360;
        const float way = angle - from >= 0 ? angle - from : angle - from + 360;
        return _curves[i].Get(way / span);
    }
    return Vec2(0);
}

void ScreenAreaMask::OnCreate() {
    _widget = Object().Get<engine::ui::Widget>();
    if (_widget)
        _widget->Changed.Add(*this, [this](engine::ui::Widget*) { _isDirty = true; });
}

void ScreenAreaMask::OnEnable() {
    // Buttons may still appear while a scene closes. Nobody makes a manager for them then.
    if (_widget && (ScreenAreaManager::HasInstance() || !KSingletonHelper::IsSceneClosing))
        ScreenAreaManager::Instance()->Add(*this);
}

void ScreenAreaMask::OnDisable() {
    if (ScreenAreaManager::HasInstance())
        ScreenAreaManager::Instance()->Remove(*this);
}

void ScreenAreaMask::OnLateFrame() {
    if (!_widget)
        return;
    const bool isVisible = _widget->IsVisible();
    _isDirty |= std::exchange(_isVisible, isVisible) != isVisible;
    if (std::exchange(_isDirty, false) && ScreenAreaManager::HasInstance())
        ScreenAreaManager::Instance()->SetDirty();
}
