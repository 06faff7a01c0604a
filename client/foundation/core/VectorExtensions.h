/*
 * Small helpers for vectors: copies with one coordinate replaced, and the nearest point on an axis
 * or line. The line version moves the problem to the origin, uses the axis version there and moves
 * the result back.
 */
#pragma once

#include <glm/geometric.hpp>

#include "core/Maths.h"

namespace Utils::Extensions {

// The vector comes by value, so the caller's own stays as it was.
inline engine::Vec3 WithX(engine::Vec3 vector, float x) {
    vector.x = x;
    return vector;
}
inline engine::Vec3 WithY(engine::Vec3 vector, float y) {
    vector.y = y;
    return vector;
}
inline engine::Vec3 WithZ(engine::Vec3 vector, float z) {
    vector.z = z;
    return vector;
}

// The foot of the perpendicular from the point. Directions of unit length needn't be normalized again.
inline engine::Vec3 NearestPointOnAxis(const engine::Vec3& axisDirection, const engine::Vec3& point,
                                       bool isNormalized = false) {
    const engine::Vec3 axis = isNormalized ? axisDirection : Maths::Normalized(axisDirection);
    // The dot product is the distance along the axis only at unit length. For the axis (0, 2, 0)
    // and the point (3, 4, 0), normalizing gives (0, 1, 0), the product 4 and the foot (0, 4, 0).
    return axis * glm::dot(point, axis);
}
inline engine::Vec3 NearestPointOnLine(const engine::Vec3& lineDirection, const engine::Vec3& point,
                                       const engine::Vec3& pointOnLine, bool isNormalized = false) {
    return pointOnLine + NearestPointOnAxis(lineDirection, point - pointOnLine, isNormalized);
}
}
