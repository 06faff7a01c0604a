/*
 * Reads a chunk file into biomes, water, rivers and landmarks, and keeps the list of naturals up
 * to date from separate changes. The file is a row of blocks with fixed lengths, followed by the
 * landmarks.
 */
#include "world/ChunkData.h"

#include <algorithm>

#include "shared/Region.h"
#include "world/TerrainDataHelper.h"

using Shared::Region::Biome;
using TerrainData::NaturalInfo;

namespace {

// The two highest bits are marks and stay as they are; the lower six hold the biome. A number
// beyond Lava becomes TemperateForest, so later code meets only biomes it knows.
std::uint8_t KnownBiome(std::uint8_t masked) {
    constexpr std::uint8_t Marks = 128 | 64;
    const bool isKnown = (masked & ~Marks) <= static_cast<int>(Biome::Lava);
    return isKnown ? masked : static_cast<std::uint8_t>((masked & Marks) | static_cast<int>(Biome::TemperateForest));
}

auto Find(auto& naturals, int x, int y) {
    return std::find_if(naturals.begin(), naturals.end(),
                        [=](const NaturalInfo& natural) { return natural.X == x && natural.Y == y; });
}
}

bool ChunkData::LoadFromBytes(std::span<const std::uint8_t> bytes) {
    // The fixed blocks take 324 + 289 + 867 = 1480 bytes, and the landmarks start right after
    // them.
    if (bytes.size() < BiomesLength + WaterLength + RiverLength)
        return false;
    std::transform(bytes.begin(), bytes.begin() + BiomesLength, Biomes.begin(), KnownBiome);
    WaterData.emplace(NumTilesInWater, NumTilesInWater, bytes.subspan(BiomesLength, WaterLength));
    RiverData.emplace(NumTilesInWater, NumTilesInWater, bytes.subspan(BiomesLength + WaterLength, RiverLength));
    auto landmarks = TerrainData::LandmarkInfo::FromBytes(bytes, BiomesLength + WaterLength + RiverLength);
    // By now biomes, water and rivers are already replaced, so after false the chunk holds a
    // mixture.
    if (!landmarks)
        return false;
    Landmarks = std::move(*landmarks);
    return true;
}

const std::shared_ptr<ChunkData>& ChunkData::GetBorderChunk() {
    // Built once and shared by all callers, so a change to it would show everywhere beyond the
    // map. It has no RiverData.
    static const std::shared_ptr<ChunkData> border = [] {
        auto sea = std::make_shared<ChunkData>();
        sea->Biomes.fill(static_cast<std::uint8_t>(Biome::WarmOcean));
        constexpr std::uint8_t DeepSea = 127;
        sea->WaterData.emplace(NumTilesInWater, NumTilesInWater, std::vector<std::uint8_t>(WaterLength, DeepSea));
        return sea;
    }();
    return border;
}

void ChunkData::ChangeNaturals(std::span<const NaturalInfo> changes) {
    for (const NaturalInfo& change : changes) {
        // Looking up the tile first keeps one entry for each: something that grows where another
        // was removed reuses its entry. A new entry may move the list in memory, so references
        // into Naturals do not outlast this call.
        const auto known = Find(Naturals, change.X, change.Y);
        if (known != Naturals.end())
            known->EntityType = change.EntityType;  // one that is gone keeps its place, for whoever walks the list
        else if (change.EntityType != TerrainDataHelper::InvalidEntityType)
            Naturals.push_back(change);
    }
}

int ChunkData::NaturalAt(int x, int y) const {
    const auto known = Find(Naturals, x, y);
    // A removed natural still has an entry, but its type is InvalidEntityType, so both cases give
    // the same answer.
    return known == Naturals.end() ? TerrainDataHelper::InvalidEntityType : known->EntityType;
}
