#pragma once

#include <cstdint>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Asks what a warp to each warphole costs that the player has found.
struct GetWarpCosts {
    REFLECTED_MESSAGE(2106)
};

// Asks what the way back costs; the first of the costs answers it.
struct GetWarpBackCost {
    REFLECTED_MESSAGE(2109)
};

struct WarpCost {
    Point2 Tile;
    std::int64_t Cost = 0;
    bool Prohibited = false;
    REFLECTED
};

struct WarpCosts {
    std::vector<WarpCost> Costs;
    REFLECTED_MESSAGE(2107)
};

struct Warp {
    Point2 Tile;
    REFLECTED_MESSAGE(2108)
};

// Back to the island that the player last returned from.
struct WarpBack {
    REFLECTED_MESSAGE(2110)
};

struct WarpToPort {
    REFLECTED_MESSAGE(9081241)
};
}
