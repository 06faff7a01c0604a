#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Region {

// What an island is for.
enum class Role {
    Invalid = -1,
    Sandbox = 0,
    Tutorial = 1,
    Rural = 3,
    Risky = 4,
    Outpost = 5,
    Urban = 6,
    Safehouse = 7,
};
REFLECTED_ENUM(Role)

enum class Biome {
    Invalid = -1,
    TemperateForest = 0,
    TropicalForest = 1,
    Desert = 2,
    Tundra = 3,
    SnowField = 4,
    Grassland = 5,
    SwampMud = 6,
    Volcanic = 7,
    PebbleBeach = 9,
    SandBeach = 10,
    ColdOcean = 11,
    WarmOcean = 12,
    River = 13,
    Lake = 14,
    Lava = 15,
};
REFLECTED_ENUM(Biome)

// Those that make up the land; the others are shores, waters and the like.
constexpr bool IsMajorBiome(Biome biome) {
    return biome >= Biome::TemperateForest && biome <= Biome::SwampMud;
}
}
