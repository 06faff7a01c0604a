#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"

namespace Utils::Extensions {

// "RRGGBB" or "RRGGBBAA"; white for a text of another length.
engine::Color ToColor(std::string_view source);
std::string ToHex(const engine::Color& color);  // "RRGGBB"

inline engine::Color WithA(engine::Color color, float a) {
    color.A = a;
    return color;
}
inline float SumOfColorElement(const engine::Color& color) {
    return color.R + color.G + color.B;
}
inline float SqrMagnitude(const engine::Color& color) {
    return color.R * color.R + color.G * color.G + color.B * color.B;
}
}
