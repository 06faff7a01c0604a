#include "map/indicators/MarkSpread.h"

#include <cmath>

using engine::Vec2;

namespace {
constexpr int MostPasses = 24;
constexpr float Enough = 0.25f;  // units that may still overlap

// Marks in the very same place leave it in different directions, and the same ones each time.
Vec2 DirectionFor(std::size_t mark) {
    constexpr float GoldenAngle = 2.3999632f;
    const float angle = static_cast<float>(mark) * GoldenAngle;
    return {std::cos(angle), std::sin(angle)};
}

// Answers whether they were in each other's way.
bool Part(SpreadMark& first, SpreadMark& second, std::size_t number) {
    if (first.IsFixed && second.IsFixed)
        return false;
    const Vec2 way = second.Position - first.Position;
    const float distance = glm::length(way);
    const float overlap = first.Radius + second.Radius - distance;
    if (overlap <= Enough)
        return false;
    const Vec2 step = (distance > 0.01f ? way / distance : DirectionFor(number)) * overlap;
    const float share = first.IsFixed ? 0 : second.IsFixed ? 1 : 0.5f;
    first.Position -= step * share;
    second.Position += step * (1 - share);
    return true;
}
}

void SpreadApart(std::span<SpreadMark> marks) {
    bool isCrowded = true;
    for (int pass = 0; isCrowded && pass < MostPasses; ++pass) {
        isCrowded = false;
        for (std::size_t second = 1; second < marks.size(); ++second)
            for (std::size_t first = 0; first < second; ++first)
                isCrowded |= Part(marks[first], marks[second], second);
    }
}
