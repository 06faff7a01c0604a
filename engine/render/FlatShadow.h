#pragma once

#include <memory>

#include <glm/mat4x4.hpp>

#include "engine/math/Bounds.h"

namespace engine {

class Material;

// Shadows are the things themselves, pressed flat onto the ground. Renderers that cast one are drawn a second time with
// this material.
namespace FlatShadow {

// Moves a point along `light` onto the plane through the origin with the normal `up`, after division by w.
glm::mat4 Projection(const Vec3& light, const Vec3& up = {0, 1, 0});

// Tells all shaders where shadows fall.
void Set(const Vec3& light, const Vec3& up = {0, 1, 0});

const std::shared_ptr<Material>& SharedMaterial();

// The box together with the shadow it throws, which can be in view alone.
Bounds WithShadow(const Bounds& box);
}
}
