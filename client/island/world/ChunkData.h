#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "world/RiverData.h"
#include "world/TerrainData.h"
#include "world/WaterData.h"

// What is known of one chunk: the file that the gateway serves, and what grows there, which the game server tells.
class ChunkData {
public:
    static constexpr int NumTilesInBiomes = 18;  // the chunk's tiles and one of each neighbour around them
    static constexpr int NumTilesInWater = 17;   // corners of tiles
    static constexpr std::size_t BiomesLength = NumTilesInBiomes * NumTilesInBiomes;
    static constexpr std::size_t WaterLength = NumTilesInWater * NumTilesInWater;
    static constexpr std::size_t RiverLength = WaterLength * 3;

    std::vector<TerrainData::NaturalInfo> Naturals;
    std::array<std::uint8_t, BiomesLength> Biomes{};  // row by row; see TerrainA6::GetUnmaskedBiome
    std::vector<TerrainData::LandmarkInfo> Landmarks;
    std::optional<::WaterData> WaterData;
    std::optional<::RiverData> RiverData;

    // False when the bytes are no chunk file.
    bool LoadFromBytes(std::span<const std::uint8_t> bytes);

    // Open sea, for all places beyond the map.
    static const std::shared_ptr<ChunkData>& GetBorderChunk();

    // Takes over which naturals have come, gone or changed.
    void ChangeNaturals(std::span<const TerrainData::NaturalInfo> changes);
    // The entity type of what the record names for a tile of the world, or 0.
    int NaturalAt(int x, int y) const;
};
