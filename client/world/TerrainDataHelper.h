#pragma once

#include <memory>

#include "shared/Region.h"

namespace Yaml {
struct NaturalDict;
}

// What is known of the ground and of what grows on it, whichever island it is.
class TerrainDataHelper {
public:
    // Takes the kinds of natural objects from the design data.
    static void Initialize(std::shared_ptr<const Yaml::NaturalDict> naturals) { _naturals = std::move(naturals); }

    // Those that make up the land; the others are shores, waters and the like.
    static bool IsMajorBiome(Shared::Region::Biome biome) {
        return biome >= Shared::Region::Biome::TemperateForest && biome <= Shared::Region::Biome::SwampMud;
    }

private:
    static inline std::shared_ptr<const Yaml::NaturalDict> _naturals;
};
