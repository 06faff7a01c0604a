/*
 * Names the vector types used for maths and defines a colour of four floats, opaque white by
 * default. Colours are compared exactly, so one that went through rounding may differ from its
 * source.
 */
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

    static constexpr Color FromBytes(int r, int g, int b, int a = 255) {
        return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255,
                static_cast<float>(a) / 255};
    }

    friend bool operator==(const Color&, const Color&) = default;
};
}
