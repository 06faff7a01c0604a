#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "shared/Region.h"

namespace Yaml {
struct NaturalDict;
}
struct BiomeSpriteInfo;

// What is known of the ground and of what grows on it, whichever island it is.
class TerrainDataHelper {
public:
    static constexpr std::uint16_t InvalidEntityType = 0;

    // Takes the kinds of natural objects from the design data.
    static void Initialize(std::shared_ptr<const Yaml::NaturalDict> naturalTable);
    static const BiomeSpriteInfo* GetBiomeSpriteInfo(int objectTypeId);  // null for an unknown kind
    static int GetBiomeSpriteId(std::string_view spriteName);            // -1 for an unknown sprite

    // "Desert | Lake": an unknown name counts as TemperateForest.
    static std::vector<Shared::Region::Biome> ParseBiome(std::string_view text);
    static std::vector<int> ParseEntityTypes(std::string_view text);  // "10001|10002"; 0 for what is no number

    static bool IsNaturalObject(int entityType) { return entityType >= 10000 && entityType <= 20999; }
};
