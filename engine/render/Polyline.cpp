/*
 * Draws a line through points as a flat ribbon turned towards the camera. AddParts drops points
 * that coincide, sets two corners beside each remaining one and joins neighbouring pairs with
 * triangles. The corners are in the world, so the mesh is made anew for each camera.
 */
#include "engine/render/Polyline.h"

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"

namespace engine {

REFLECT_COMPONENT(Polyline, Renderer, FIELDS(Width, Color, TextureLength), CALLS())

Bounds Polyline::WorldBounds() const {
    if (Points->empty())
        return {Place().Position(), Place().Position()};
    Bounds box{Points->front(), Points->front()};
    for (const Vec3& point : *Points)
        box.Include(point);
    return {box.Min - Width, box.Max + Width};
}

Bounds Polyline::LocalBounds() const {
    return Transformed(WorldBounds(), glm::inverse(Place().World()));
}

void Polyline::AddParts(const Camera& camera, DrawList& list) {
    // Points in one place have no direction.
    std::vector<Vec3> points;
    for (const Vec3& point : *Points)
        if (points.empty() || glm::distance(points.back(), point) > 0.001f)
            points.push_back(point);
    if (points.size() < 2)
        return;

    const Vec3 toCamera = -camera.Place().Forward();
    const auto sideOf = [&](std::size_t segment) {
        const Vec3 across = glm::cross(points[segment + 1] - points[segment], toCamera);
        const float length = glm::length(across);
        // A segment that points straight along the view has no side, and dividing by its length
        // would spoil the corners.
        return length > 0 ? across / length : Vec3(0);
    };
    float whole = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        whole += glm::distance(points[i - 1], points[i]);

    _mesh.Clear();
    float distance = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
        // The first and last points have one segment only and use it twice, so the ends are cut
        // square.
        const Vec3 before = sideOf(i ? i - 1 : 0), after = sideOf(std::min(i, points.size() - 2));
        const Vec3 middle = before + after;
        // A joint reaches further out than the line is wide, but not without end where the line turns back.
        const float stretch = 2 / std::max(glm::dot(middle, middle), 0.5f);
        // On a straight run `middle` is 2 long and the stretch 0.5, which gives half of Width; at
        // a right angle it gives about 0.71 of Width.
        const Vec3 side = middle * stretch * Width * 0.5f;
        distance += i ? glm::distance(points[i - 1], points[i]) : 0;
        // With TextureLength 50, a point 120 along the line gets 2.4; without one the picture
        // spans the line once.
        const float u = distance / (TextureLength > 0 ? TextureLength : whole);
        _mesh.Positions.push_back(points[i] + side);
        _mesh.Positions.push_back(points[i] - side);
        _mesh.Uvs.emplace_back(u, 1);
        _mesh.Uvs.emplace_back(u, 0);
    }
    _mesh.Colors.assign(_mesh.Positions.size(), Color);
    // Each point owns two corners, so steps go by two: the first quad is made of 0, 2, 3 and 0, 3,
    // 1.
    for (std::uint32_t at = 0; at + 3 < _mesh.Positions.size(); at += 2)
        for (const std::uint32_t corner : {at, at + 2, at + 3, at, at + 3, at + 1})
            _mesh.Parts[0].push_back(corner);
    AddMesh(_mesh, {}, WorldBounds().Centre(), list);
}
}
