/*
 * Works out once, on construction, which Material switch each biome sounds with at each water
 * depth, so that Get only looks it up by biome and depth. Depths that a kind of biome has no sound
 * for are folded onto the nearest one that it has.
 */
#include "sound/SoundEventMaterialSwitch.h"

#include "core/Enums.h"
#include "engine/text/Concat.h"

namespace {
using Level = TerrainWater::WaterDepthLevel;

Level GetWaterDepthLevelForAquaBiome(Level level) {
    return level == Level::Land ? Level::Foot : std::min(level, Level::Swim);
}

Level GetWaterDepthLevelForDryBiome(Level level) {
    return std::min(level, Level::Foot);
}
}

SoundEventMaterialSwitch::SoundEventMaterialSwitch()
    : _meterialSoundSwitchNames(static_cast<std::size_t>(Biome::Lava) + 1) {
    constexpr const char* LevelNames[] = {"Land", "Foot", "Waist", "Swim"};
    for (const Biome biome : Utils::Enums<Biome>::All()) {
        if (biome == Biome::Invalid)
            continue;
        // The order must match the values of the levels, because Get uses the depth as the column.
        // LevelNames needs no entry for Deep, as both helpers cap the level: an aqua biome turns
        // Land into Foot and Deep into Swim, a dry one turns Waist into Foot.
        for (const Level level : {Level::Land, Level::Foot, Level::Waist, Level::Swim, Level::Deep}) {
            const Level heard =
                IsAquaBiome(biome) ? GetWaterDepthLevelForAquaBiome(level) : GetWaterDepthLevelForDryBiome(level);
            _meterialSoundSwitchNames[static_cast<std::size_t>(biome)].push_back(
                engine::Concat(Utils::Enums<Biome>::NameOf(biome), LevelNames[static_cast<int>(heard)]));
        }
    }
}

SoundSwitch SoundEventMaterialSwitch::Get(Biome biome, WaterDepthLevel waterDepthLevel) const {
    if (biome == Biome::Invalid)
        return SoundSwitch::Set(SoundSwitch::Material, "Invalid");
    const auto row = static_cast<std::size_t>(biome);
    const auto column = static_cast<std::size_t>(waterDepthLevel);
    if (row >= _meterialSoundSwitchNames.size() || column >= _meterialSoundSwitchNames[row].size())
        return SoundSwitch::Empty;
    return SoundSwitch::Set(SoundSwitch::Material, _meterialSoundSwitchNames[row][column]);
}
