#pragma once

#include <array>
#include <string>
#include <vector>

#include "shared/Region.h"
#include "sound/SoundTypes.h"
#include "world/TerrainWater.h"

// What steps sound like on each kind of ground, and in its water: "DesertLand", "RiverWaist".
class SoundEventMaterialSwitch {
public:
    using Biome = Shared::Region::Biome;
    using WaterDepthLevel = TerrainWater::WaterDepthLevel;

    SoundEventMaterialSwitch();

    SoundSwitch Get(Biome biome, WaterDepthLevel waterDepthLevel) const;  // empty for what does not exist
    static bool IsAquaBiome(Biome biome) { return biome >= Biome::ColdOcean && biome <= Biome::Lake; }

private:
    std::vector<std::vector<std::string>> _meterialSoundSwitchNames;  // by biome, then by depth
};
