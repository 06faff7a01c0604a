#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/types/Reflected.h"

// What the servers tell of single tiles. Places are tiles of the world.
namespace TerrainData {

// A large thing that belongs to the land, such as a wreck or a ruin.
struct LandmarkInfo {
    static constexpr std::size_t RawLandmarkDataSize = 16;

    std::uint16_t X = 0;
    std::uint16_t Y = 0;
    std::uint16_t Id = 0;      // names its template, see TerrainMeta
    std::uint8_t Rotate = 0;   // yaw in steps of two degrees
    std::int16_t OffsetX = 0;  // from the middle of the tile
    std::int16_t OffsetY = 0;
    std::int16_t OffsetZ = 0;
    std::uint8_t ScaleX = 0;  // the client makes no use of the scale
    std::uint8_t ScaleY = 0;
    std::uint8_t ScaleZ = 0;

    // All that follow each other from `offset` on; nothing when the last one is cut off.
    static std::optional<std::vector<LandmarkInfo>> FromBytes(std::span<const std::uint8_t> bytes, std::size_t offset);
    static std::vector<std::uint8_t> ToBytes(std::span<const LandmarkInfo> list);
    REFLECTED
};

// A tree, a rock or another thing that grows or lies on a tile.
struct NaturalInfo {
    static constexpr std::size_t RawNaturalDataSize = 6;

    std::uint16_t X = 0;
    std::uint16_t Y = 0;
    std::uint16_t EntityType = 0;  // 0 where there is none any more

    static std::vector<NaturalInfo> FromBytes(std::span<const std::uint8_t> bytes);
    static std::vector<std::uint8_t> ToBytes(std::span<const NaturalInfo> list);
};

// A building that the map shows from the start.
struct Indicator {
    std::vector<int> Tile;  // x and y
    int EntityType = 0;
    REFLECTED
};
}
