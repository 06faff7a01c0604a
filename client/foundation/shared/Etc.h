#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Etc {

enum class Difficulty { Invalid = -1, Easy = 0, Normal = 1, Hard = 2 };
REFLECTED_ENUM(Difficulty)

// Across the ground: the sides of a tile, then its corners.
enum class Direction {
    Invalid = -1,
    SouthWest = 0,
    SouthEast = 1,
    NorthWest = 2,
    NorthEast = 3,
    West = 4,
    South = 5,
    East = 6,
    North = 7,
};
REFLECTED_ENUM(Direction)
}
