#pragma once

#include <algorithm>

#include "engine/math/Vectors.h"

namespace engine {

// An upright rectangle, measured from its lower left corner.
struct Rect {
    float X = 0, Y = 0, Width = 0, Height = 0;

    static Rect Between(Vec2 lowerLeft, Vec2 upperRight) {
        return {lowerLeft.x, lowerLeft.y, upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
    }

    float Right() const { return X + Width; }
    float Top() const { return Y + Height; }
    Vec2 Min() const { return {X, Y}; }
    Vec2 Max() const { return {Right(), Top()}; }
    Vec2 Size() const { return {Width, Height}; }
    Vec2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    Vec2 At(Vec2 fractions) const { return Min() + fractions * Size(); }

    // The left and bottom edges belong to it, the right and top ones do not.
    bool Contains(Vec2 point) const { return point.x >= X && point.x < Right() && point.y >= Y && point.y < Top(); }

    friend bool operator==(const Rect&, const Rect&) = default;
};
}
