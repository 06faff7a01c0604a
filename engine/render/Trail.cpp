/*
 * Records where an object has been and draws ribbons through those points. Late in the frame
 * Record adds to the newest trail, then UpdatePoints ages all points, drops the old ones and fits
 * the box around the rest. Points are kept in world space, so they stay behind when the object
 * moves. While _isEmitting is set, _trails must not be empty, because its last entry is the active
 * trail.
 */
#include "engine/render/Trail.h"

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"

namespace engine {

REFLECT_COMPONENT(Trail, Renderer,
                  FIELDS(Emit, Lifetime, MinDistance, Width, MostPoints, SizeOverLife, ColorOverLife, TextureLength),
                  CALLS())

const std::deque<TrailPoint>& Trail::ActivePoints() const {
    static const std::deque<TrailPoint> none;
    return _isEmitting ? _trails.back() : none;
}

// Both change together, as an active trail needs an entry in the list. If Emit is still on, the
// next UpdatePoints begins a new trail.
void Trail::Clear() {
    _trails.clear();
    _isEmitting = false;
}

void Trail::OnDisable() {
    Renderer::OnDisable();
    Clear();
}

void Trail::OnLateFrame() {
    // `Emit` is looked at afterwards, in UpdatePoints, so a new trail gets its first point from
    // Record a frame later. Pausing stops the ageing but not the recording.
    if (_isEmitting)
        Record();
    UpdatePoints(IsPaused ? 0 : Time::Delta);
}

void Trail::Record() {
    const Vec3 place = Place().Position();
    const auto& points = _trails.back();
    if (points.empty() || glm::distance(points.back().Position, place) >= MinDistance)
        AddPoint({.Position = place, .Forward = Place().Forward()});
}

void Trail::AddPoint(TrailPoint point) {
    if (!_isEmitting)
        return;
    auto& points = _trails.back();
    if (!points.empty()) {
        point.PointNumber = points.back().PointNumber + 1;
        point.Distance = points.back().Distance + glm::distance(points.back().Position, point.Position);
    }
    // Called before the point is stored, with number and distance filled in, so that a derived
    // class can still change it, for instance to set Position2.
    OnNewPoint(point);
    points.push_back(point);
    if (static_cast<int>(points.size()) > MostPoints)
        points.pop_front();
}

void Trail::UpdatePoints(float delta) {
    if (Emit != _isEmitting) {
        _isEmitting = Emit;
        if (Emit) {
            _trails.emplace_back();
            OnStartEmit();
        }
    }
    _box = {Place().Position(), Place().Position()};
    for (auto& points : _trails) {
        for (TrailPoint& point : points) {
            point.Age += delta;
            _box.Include(point.Position);
            if (point.Position2 != Vec3(0))
                _box.Include(point.Position2);
        }
        // The oldest points are in front, so the search can stop at the first one that is young
        // enough.
        while (!points.empty() && points.front().Age >= Lifetime)
            points.pop_front();
    }
    _box = {_box.Min - Width, _box.Max + Width};
    // The newest trail stays while emitting even without points, since AddPoint and ActivePoints
    // take the last entry.
    while (!_trails.empty() && _trails.front().empty() && (_trails.size() > 1 || !_isEmitting))
        _trails.pop_front();
}

Bounds Trail::LocalBounds() const {
    // The box is in world space and has to be brought back into the object's own.
    return Transformed(_box, glm::inverse(Place().World()));
}

void Trail::AddRibbon(const std::deque<TrailPoint>& points, const Vec3& toCamera) {
    if (points.size() < 2)
        return;
    // All trails share one mesh, so the indices of this one start after the vertices already
    // there.
    const auto first = static_cast<std::uint32_t>(_mesh.Positions.size());
    const float start = points.front().Distance, length = std::max(points.back().Distance - start, 0.0001f);
    for (std::size_t i = 0; i < points.size(); ++i) {
        const TrailPoint& point = points[i];
        const float life = std::min(point.Age / std::max(Lifetime, 0.0001f), 1.0f);
        const float size = SizeOverLife.Keys.empty() ? 1 : SizeOverLife.At(life);
        Vec3 a, b;
        if (point.Position2 != Vec3(0)) {
            const Vec3 middle = (point.Position + point.Position2) * 0.5f;
            const float share = std::clamp(size, 0.0f, 1.0f);
            a = middle + (point.Position2 - middle) * share;
            b = middle + (point.Position - middle) * share;
        } else {
            // The direction runs from the point before to the one after; at the ends the point
            // itself takes the place of the one that isn't there.
            const Vec3 along = points[std::min(i + 1, points.size() - 1)].Position - points[i ? i - 1 : 0].Position;
            const Vec3 across = glm::cross(along, toCamera);
            const float reach = glm::length(across);
            // A ribbon that points straight along the view, or doesn't move, has no side and gets
            // no width instead of a division by zero. Otherwise a Width of 10 at size 1 reaches 5
            // to either side.
            const Vec3 side = reach > 0 ? across / reach * (Width * 0.5f * size) : Vec3(0);
            a = point.Position + side;
            b = point.Position - side;
        }
        _mesh.Positions.push_back(a);
        _mesh.Positions.push_back(b);
        // With a TextureLength of 20, a point at distance 50 has u = 2.5 and keeps it when older
        // points go. Stretched, u runs from 0 at the oldest point to 1 at the newest and shifts as
        // the trail changes.
        const float u = TextureLength > 0 ? point.Distance / TextureLength : (point.Distance - start) / length;
        _mesh.Uvs.emplace_back(u, 1);
        _mesh.Uvs.emplace_back(u, 0);
        _mesh.Colors.insert(_mesh.Colors.end(), 2, ColorOverLife.At(life));
    }
    for (std::uint32_t i = 0; i + 1 < points.size(); ++i) {
        const std::uint32_t at = first + i * 2;
        // Two vertices a point: the first two points give the triangles 0, 2, 3 and 0, 3, 1.
        for (const std::uint32_t corner : {at, at + 2, at + 3, at, at + 3, at + 1})
            _mesh.Parts[0].push_back(corner);
    }
}

void Trail::AddParts(const Camera& camera, DrawList& list) {
    // Built anew for each camera, because ribbons turn towards it. The vertices are in world space
    // already, so AddMesh gets no World.
    _mesh.Clear();
    for (const auto& points : _trails)
        AddRibbon(points, -camera.Place().Forward());
    if (!_mesh.Positions.empty())
        AddMesh(_mesh, {}, _box.Centre(), list);
}
}
