/*
 * Cuts the server's bytes into blocks of 18 by 18 without copying them, so a block is usable only
 * while those bytes live.
 */
#include "map/MapBlock.h"

#include "world/TerrainA6.h"

namespace {
constexpr std::size_t Row = TerrainA6::NumTilesInChunkX + 2;
constexpr std::size_t Block = Row * Row;
}

std::vector<MapBlock> MapBlock::Unpack(std::span<const ChunkPoint> chunks, std::span<const std::uint8_t> biomes) {
    std::vector<MapBlock> blocks;
    // A chunk whose bytes are not fully there is left out: 500 bytes for two chunks give one block
    // of 324.
    for (std::size_t i = 0; i < chunks.size() && (i + 1) * Block <= biomes.size(); ++i)
        blocks.push_back({chunks[i], biomes.subspan(i * Block, Block)});
    return blocks;
}

std::uint8_t MapBlock::At(int x, int y) const {
    // Tile (0, 0) is found at 1 + 18 = 19, behind the border row and one border tile.
    return Biomes[static_cast<std::size_t>(x + 1) + static_cast<std::size_t>(y + 1) * Row];
}
