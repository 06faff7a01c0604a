#pragma once

#include <initializer_list>
#include <vector>

#include "engine/types/Reflected.h"

namespace engine {

// A point that a curve passes through, and how steeply it comes in and goes out. An infinite slope holds the value up
// to the next key.
struct CurveKey {
    float Time = 0;
    float Value = 0;
    float InTangent = 0;
    float OutTangent = 0;
    REFLECTED
};

// A smooth line through keys. Before the first key and after the last it stays at their values.
class Curve {
public:
    Curve() = default;
    Curve(std::initializer_list<CurveKey> keys) : Keys(keys) {}
    static Curve Linear(float startTime, float startValue, float endTime, float endValue);

    std::vector<CurveKey> Keys;  // by time

    float At(float time) const;  // 0 without keys
    float Length() const { return Keys.empty() ? 0 : Keys.back().Time; }

    REFLECTED
};
}
