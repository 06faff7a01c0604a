/*
 * Holds the ground colours that AmbientLighting asks for by biome. The set in use is a copy of the
 * default one, with the colours of the island's tile set laid over it, and its sky colour goes to
 * all shaders each frame.
 */
#include "world/AmbientLightingManager.h"

#include <algorithm>

#include "core/Session.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/MaterialValues.h"
#include "world/TerrainMeta.h"

REFLECT(AmbientLightingManager::ColorSet, Name, AmbientColors, SkyAmbient)
REFLECT_COMPONENT(AmbientLightingManager, engine::Component, FIELDS(TransitionTime, DefaultColorSet, OverrideColorSets),
                  CALLS())

namespace {
constexpr engine::Color None{0, 0, 0, 0};
}

void AmbientLightingManager::OnFirstFrame() {
    ApplyTileSet();
    // A reconnect may lead to an island with another tile set, so the choice is made again.
    Session::PostReconnect.Add(*this, &AmbientLightingManager::ApplyTileSet);
}

void AmbientLightingManager::ApplyTileSet() {
    // Starting from the default removes what an earlier override left behind.
    _currentColorSet = DefaultColorSet;
    const auto found = std::find_if(OverrideColorSets.begin(), OverrideColorSets.end(),
                                    [](const ColorSet& set) { return set.Name == TerrainMeta::TileSet; });
    if (found != OverrideColorSets.end())
        ReplaceColorSet(*found);
}

void AmbientLightingManager::ReplaceColorSet(const ColorSet& set) {
    auto& colors = _currentColorSet.AmbientColors;
    // Stops at the shorter list: an override can neither add biomes nor needs to name them all.
    for (std::size_t i = 0; i < std::min(colors.size(), set.AmbientColors.size()); ++i)
        if (set.AmbientColors[i] != None)
            colors[i] = set.AmbientColors[i];
}

engine::Color AmbientLightingManager::GetAmbientColor(Shared::Region::Biome biome) const {
    const auto index = static_cast<std::size_t>(biome);
    const auto& colors = _currentColorSet.AmbientColors;
    // A biome beyond the list gets the clear colour as well, which AmbientLighting does not write
    // to materials.
    return biome != Shared::Region::Biome::Invalid && index < colors.size() ? colors[index] : None;
}

void AmbientLightingManager::OnFrame() {
    engine::GlobalValues().Set("_SkyAmbient", _currentColorSet.SkyAmbient);
}
