#pragma once

#include <initializer_list>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"

namespace engine {

struct GradientKey {
    float Time = 0;  // from 0 to 1
    engine::Color Color;
    REFLECTED
};

// Colours that follow each other; between two keys they are blended. White without keys.
class Gradient {
public:
    Gradient() = default;
    Gradient(std::initializer_list<GradientKey> keys) : Keys(keys) {}

    std::vector<GradientKey> Keys;  // by time

    Color At(float time) const;

    REFLECTED
};
}
