/*
 * Recolours a widget's vertices after it has filled its geometry, by their direction from the
 * origin, which is taken as the widget's centre. OnFrame marks the widget as changed, since the
 * spot's place follows from the current time, and Recolor runs through the PostFill listener that
 * OnEnable adds and OnDisable removes.
 */
#include "uikit/effects/RotateColor.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/Widget.h"

using engine::ui::Widget;

REFLECT_COMPONENT(RotateColor, engine::Component, FIELDS(_speed, _spotSize, _color1, _color2), CALLS())

namespace {
// The shorter way from one angle to another.
float RadianDiff(float from, float to) {
    // From 170 to -170 degrees this gives 20, not -340.
    return std::remainder(to - from, 2 * std::numbers::pi_v<float>);
}
}

void RotateColor::OnEnable() {
    _widget = Object().Get<Widget>();
    if (_widget)
        _widget->PostFill.Add(*this, [this](auto&&...) { Recolor(); });
}

void RotateColor::OnDisable() {
    if (_widget)
        _widget->PostFill.Remove(*this);
}

void RotateColor::OnFrame() {
    if (_widget)
        _widget->MarkChanged();
}

float RotateColor::SideToRadian(float way) const {
    const engine::Vec2 size = _widget->LocalSize(), half = size / 2.0f;
    way = std::fmod(way, 2 * (size.x + size.y));
    if (way < 0)
        way += 2 * (size.x + size.y);
    // Top, right, bottom and left side in turn. On 200 by 100, 250 lies 50 down the right side: an
    // angle of 0.
    if (way < size.x)
        return std::atan2(half.y, way - half.x);
    way -= size.x;
    if (way < size.y)
        return std::atan2(half.y - way, half.x);
    way -= size.y;
    if (way < size.x)
        return std::atan2(-half.y, half.x - way);
    return std::atan2(way - size.x - half.y, -half.x);
}

void RotateColor::Recolor() const {
    const engine::Vec2 size = _widget->LocalSize();
    if (size.x + size.y <= 0)
        return;
    const float middle = std::fmod(engine::Time::Now * _speed, 2 * (size.x + size.y));
    const float angle = SideToRadian(middle);
    const float begin = SideToRadian(middle - _spotSize / 2), end = SideToRadian(middle + _spotSize / 2);
    auto& [verts, uvs, colors] = _widget->Geo;
    for (std::size_t i = 0; i < std::min(verts.size(), colors.size()); ++i) {
        const float corner = std::atan2(verts[i].y, verts[i].x);
        // Clockwise means falling angles, so a vertex with the greater angle is measured against
        // the spot's beginning.
        const float edge = RadianDiff(corner, angle) < 0 ? begin : end;
        const float reach = RadianDiff(angle, edge);
        // 1 in the middle, 0 from the edge outwards; a reach of 0 would divide by zero.
        const float share = reach == 0 ? 0 : std::clamp(RadianDiff(corner, edge) / reach, 0.0f, 1.0f);
        const float alpha = colors[i].A;
        colors[i] = engine::ui::Mix(_color1, _color2, share);
        colors[i].A = alpha;
    }
}
