#pragma once

#include <glm/ext/quaternion_float.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;

// Red, green, blue and alpha from 0 to 1.
struct Color {
    float R = 1, G = 1, B = 1, A = 1;

    friend bool operator==(const Color&, const Color&) = default;
};
}
