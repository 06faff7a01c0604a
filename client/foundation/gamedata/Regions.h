#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Faction.h"
#include "shared/Region.h"
#include "shared/Survival.h"

namespace Yaml {

// A kind of island.
class RegionTemplate {
public:
    struct RegionBiome {
        Shared::Region::Biome Biome{};
        std::vector<Shared::Survival::FatigueCategory> Categories;  // what tires the player there
        REFLECTED
    };

    std::string Id;
    int AvailableLevel = 0;  // from which on players can sail there
    int Level = 0;
    engine::OrderedMap<std::string, std::vector<std::string>> BiomeEffects;  // the biomes, in words
    double ExpiresIn = 0;                                                    // in seconds; 0 for islands that stay
    std::vector<Shared::Faction::FactionType> Factions;
    Shared::Region::Role Role{};
    std::string Emblem;
    std::string Season;
    bool Active = false;
    Gettext ApparentClimate;

    const std::vector<RegionBiome>& GetRegionBiomes() const { return _regionBiomes; }
    Shared::Region::Biome MajorBiome() const { return _majorBiome; }  // Invalid when there is none
    REFLECTED

private:
    friend struct RegionTemplateDict;
    void ReadBiomes();

    std::vector<RegionBiome> _regionBiomes;
    Shared::Region::Biome _majorBiome = Shared::Region::Biome::Invalid;
};

struct RegionTemplateDict : SingletonDict<std::string, RegionTemplate> {
    void OnInitalized();
    REFLECTED
};
}
