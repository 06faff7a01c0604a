#pragma once

#include <glm/mat4x4.hpp>

#include "engine/math/Vectors.h"

namespace engine {
class SceneObject;
}

namespace engine::ui {

// From the space of `from` to that of `to`; null stands for the world. The way goes over the nearest object above both,
// not through the world, where the interface is so small that whole numbers would not stay whole.
glm::mat4 MatrixBetween(const SceneObject* from, const SceneObject* to);
Vec3 Convert(const Vec3& point, const SceneObject* from, const SceneObject* to);

// The order of the hierarchy: parents lie before their children, siblings as their parent holds them.
bool IsBefore(const SceneObject& a, const SceneObject& b);
}
