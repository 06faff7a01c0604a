#pragma once

#include <array>

#include "engine/math/Vectors.h"

// The three colours that players dye things in. Grey leaves a surface as it is.
struct ThreeColor {
    static constexpr engine::Color Gray{0.5f, 0.5f, 0.5f, 1};

    std::array<engine::Color, 3> Colors{Gray, Gray, Gray};

    const engine::Color& operator[](int index) const { return Colors[static_cast<std::size_t>((index % 3 + 3) % 3)]; }
    engine::Color& operator[](int index) { return Colors[static_cast<std::size_t>((index % 3 + 3) % 3)]; }
    friend bool operator==(const ThreeColor&, const ThreeColor&) = default;
};
