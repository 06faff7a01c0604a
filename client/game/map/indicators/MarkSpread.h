#pragma once

#include <span>

#include "engine/math/Vectors.h"

// Something on the map: where its middle is, and how far it reaches around that.
struct SpreadMark {
    engine::Vec2 Position{0};
    float Radius = 0;
    bool IsFixed = false;  // the others make room
};

// Moves marks apart that lie on each other, no farther than they need, so that each can be seen and touched.
void SpreadApart(std::span<SpreadMark> marks);
