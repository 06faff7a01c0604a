#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "shared/Region.h"
#include "world/BiomeSpriteInfo.h"

class ChunkHash;

// Which grass grows where, and how it is tinted. Players see the same everywhere.
class TerrainGrassHelper : public KSingleton<TerrainGrassHelper> {
public:
    struct GrassDistribution {
        Shared::Region::Biome Biome = Shared::Region::Biome::Invalid;
        float Density = 0;   // the share of tiles that bear it
        float MinDepth = 0;  // of the water that it grows in
        float MaxDepth = 0;
        std::vector<std::string> Sprites;
        engine::Color Color{0.75f, 0.75f, 0.75f, 1};
        float RandomHue = 0;  // the largest change, up or down
        float RandomSaturation = 0;
        float RandomValue = 0;
        REFLECTED
    };
    // Takes the place of distributions on islands with that set of colours or textures.
    struct GrassDistributionSet {
        std::string Name;
        std::vector<GrassDistribution> Distributions;
        REFLECTED
    };

    static bool HasRandomGrass(Shared::Region::Biome biome, float depth, int x, int y, const ChunkHash& hash);
    // Null where nothing grows.
    static const BiomeSpriteInfo* GetRandomGrass(Shared::Region::Biome biome, int x, int y, const ChunkHash& hash,
                                                 engine::Color& color);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(TerrainGrassHelper)

private:
    struct GrassInfo {
        GrassDistribution Distribution;
        std::vector<BiomeSpriteInfo> BiomeSpriteInfos;
        engine::Vec3 Hsv{0};
    };

    void Initailize();
    bool OverrideGrass(std::string_view setName);
    static GrassInfo CreateGrassInfo(const GrassDistribution& distribution);
    static const GrassInfo* Find(Shared::Region::Biome biome);

    std::vector<GrassDistribution> _defaultGrass;
    std::vector<GrassDistributionSet> _overrideGrass;
    std::map<Shared::Region::Biome, GrassInfo> _grassInfos;
};
