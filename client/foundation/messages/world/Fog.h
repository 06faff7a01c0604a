#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

struct GetDefoggedChunks {
    REFLECTED_MESSAGE(204)
};

// The chunks of an island that the player has uncovered. For each in turn `Biomes` has 18 rows of 18 tiles: the chunk
// and one tile around it.
struct DefoggedChunks {
    std::vector<ChunkPoint> Chunks;
    std::vector<std::uint8_t> Biomes;
    REFLECTED_MESSAGE(203)
};

struct GetRegionMapInfo {
    std::string RegionId;
    REFLECTED_MESSAGE(205)
};

// An island's size in tiles and what the player has uncovered of it.
struct RegionMapInfo {
    std::string RegionId;
    Point2 TileCount;
    Messages::DefoggedChunks DefoggedChunks;
    REFLECTED_MESSAGE(206)
};
}
