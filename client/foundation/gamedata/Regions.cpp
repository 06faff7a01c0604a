/*
 * Lists the fields of the kinds of islands and completes them once the table has been read.
 * Initialize calls OnInitalized before it installs the table, so readers only see regions that
 * have their id, their biomes as enum values and their opening level.
 */
#include "gamedata/Regions.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "gamedata/RecordTypes.h"

using Shared::Region::Biome;
using Shared::Survival::FatigueCategory;
using Utils::Extensions::ToCamelCase;
using Utils::Extensions::ToEnum;

namespace Yaml {

REFLECT(RegionTemplate::RegionBiome, Biome, Categories)
REFLECT(RegionTemplate, (Id, "Id"), (AvailableLevel, "AvailableLevel"), Level, BiomeEffects, ExpiresIn, Factions, Role,
        Emblem, Season, Active, ApparentClimate, (_regionBiomes, Transient), (_majorBiome, Transient))
REFLECT_MAP(RegionTemplateDict)

void RegionTemplate::ReadBiomes() {
    // Appends to the list, so a second call for the same region would enter its biomes twice.
    for (const auto& [name, effects] : BiomeEffects) {
        RegionBiome& biome = _regionBiomes.emplace_back();
        biome.Biome = ToEnum(ToCamelCase(name), Biome::TemperateForest);
        for (const std::string& effect : effects)
            biome.Categories.push_back(ToEnum(ToCamelCase(effect), FatigueCategory::Default));
    }
    // With several major biomes, the first in the order of the document counts.
    const auto major = std::find_if(_regionBiomes.begin(), _regionBiomes.end(),
                                    [](const RegionBiome& biome) { return Shared::Region::IsMajorBiome(biome.Biome); });
    if (major != _regionBiomes.end())
        _majorBiome = major->Biome;
}

void RegionTemplateDict::OnInitalized() {
    // Regions that aren't active stay out of this list and keep the AvailableLevel that they were
    // read with.
    std::vector<RegionTemplate*> active;
    for (auto& [id, region] : *this) {
        region.Id = id;
        region.ReadBiomes();
        if (region.Active)
            active.push_back(&region);
    }

    // An island opens to players who have passed the level of the islands below it.
    std::sort(active.begin(), active.end(), [](const auto* a, const auto* b) { return a->Level < b->Level; });
    int previous = 0;
    int current = 0;
    for (RegionTemplate* region : active) {
        // Only a higher level moves the step on, so islands of equal level open together: levels
        // 10, 10, 20 and 35 open from 1, 1, 11 and 21.
        if (region->Level > current)
            previous = std::exchange(current, region->Level);
        region->AvailableLevel = previous + 1;
    }
}
}
