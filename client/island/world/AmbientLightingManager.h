#pragma once

#include <string>
#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"
#include "shared/Region.h"

// The colour that the ground of each biome throws back onto those who stand there.
class AmbientLightingManager : public KSingleton<AmbientLightingManager> {
public:
    struct ColorSet {
        std::string Name;                          // of the island's textures, see TerrainMeta
        std::vector<engine::Color> AmbientColors;  // by biome; in sets for certain islands, clear ones change nothing
        engine::Color SkyAmbient;
        REFLECTED
    };

    float TransitionTime = 1;  // seconds, when somebody walks from one biome to the next

    engine::Color GetAmbientColor(Shared::Region::Biome biome) const;  // clear for no biome

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(AmbientLightingManager)

private:
    void ApplyTileSet();
    void ReplaceColorSet(const ColorSet& set);

    ColorSet DefaultColorSet;
    std::vector<ColorSet> OverrideColorSets;
    ColorSet _currentColorSet;
};
