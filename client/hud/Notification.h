/*
 * Maps urgency to a color, also in constant expressions: grey for Normal, red for Important, and
 * white for a value outside the enum.
 */
#pragma once

#include "engine/math/Vectors.h"

namespace Logic::Notification {

// How urgent something new is.
enum class Type { Normal, Important };

constexpr engine::Color NormalColor = engine::Color::FromBytes(150, 153, 158);
constexpr engine::Color ImportantColor = engine::Color::FromBytes(184, 46, 46);

constexpr engine::Color GetTypeColor(Type type) {
    return type == Type::Normal ? NormalColor : type == Type::Important ? ImportantColor : engine::Color{1, 1, 1, 1};
}
}
