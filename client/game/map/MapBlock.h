#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "core/Point2.h"

// The ground of a chunk that a player has uncovered, as servers tell it: 18 rows of 18 tiles, the chunk and one tile
// around it.
struct MapBlock {
    Point2 Chunk;
    std::span<const std::uint8_t> Biomes;

    static std::vector<MapBlock> Unpack(std::span<const ChunkPoint> chunks, std::span<const std::uint8_t> biomes);
    std::uint8_t At(int x, int y) const;  // counted within the chunk, from -1 to 16
};
