/*
 * Holds the sprite data of natural objects for the whole client and splits design texts at '|'
 * into lists. Lookups find data once Initialize has been given a table.
 */
#include "world/TerrainDataHelper.h"

#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "gamedata/Naturals.h"
#include "world/BiomeSpriteInfo.h"

using Shared::Region::Biome;
using namespace Utils::Extensions;

namespace {
BiomeSpriteInfoData _biomeSpriteInfoData;
}

void TerrainDataHelper::Initialize(std::shared_ptr<const Yaml::NaturalDict> naturalTable) {
    // Emptying first means that a null table leaves no kinds from an earlier call.
    _biomeSpriteInfoData = {};
    if (naturalTable)
        _biomeSpriteInfoData.Load(*naturalTable);
}

const BiomeSpriteInfo* TerrainDataHelper::GetBiomeSpriteInfo(int objectTypeId) {
    return _biomeSpriteInfoData.GetBiomeSpriteInfo(objectTypeId);
}

int TerrainDataHelper::GetBiomeSpriteId(std::string_view spriteName) {
    return _biomeSpriteInfoData.GetBiomeSpriteId(spriteName);
}

std::vector<Biome> TerrainDataHelper::ParseBiome(std::string_view text) {
    std::vector<Biome> biomes;
    // Order and duplicates are kept, so a place in the list matches the place in the text.
    for (const std::string_view name : SplitAndTrim(text, '|'))
        biomes.push_back(ToEnum(name, Biome::TemperateForest));
    return biomes;
}

std::vector<int> TerrainDataHelper::ParseEntityTypes(std::string_view text) {
    std::vector<int> types;
    // A part that is no number still adds an entry, 0, which equals InvalidEntityType.
    for (const std::string_view number : SplitAndTrim(text, '|'))
        types.push_back(ToInt(number));
    return types;
}
