/*
 * Keeps a box as two opposite corners and grows it to take in points or other boxes. A new box is
 * the single point at the origin, which stays inside whatever is included.
 */
#pragma once

#include <glm/common.hpp>

#include "engine/math/Vectors.h"

namespace engine {

// An upright box in space.
struct Bounds {
    Vec3 Min{0};
    Vec3 Max{0};

    Vec3 Centre() const { return (Min + Max) * 0.5f; }
    Vec3 Size() const { return Max - Min; }
    Vec3 Extents() const { return (Max - Min) * 0.5f; }

    void Include(const Vec3& point) {
        Min = glm::min(Min, point);
        Max = glm::max(Max, point);
    }
    void Include(const Bounds& other) {
        Include(other.Min);
        Include(other.Max);
    }
};
}
