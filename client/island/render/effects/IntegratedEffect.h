#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "render/particles/ParticleType.h"
#include "shared/Region.h"
#include "sound/SoundTypes.h"
#include "world/TerrainWater.h"

namespace EffectData {

// What is seen and heard at one spot.
struct EffectSet {
    AudioClipType Sound;
    ParticleType Particle;
    REFLECTED
};
}

// The path of an integrated effect, as scenes and tables give it.
struct IntegratedEffectType {
    std::string Path;

    operator std::string_view() const { return Path; }
    REFLECTED
};

// An event that looks and sounds different on sand, in snow and in water: for each ground some sets, of which one is
// picked by chance. Each is a document that is loaded once.
class IntegratedEffect {
public:
    using Biome = Shared::Region::Biome;
    using WaterDepthLevel = TerrainWater::WaterDepthLevel;

    struct WeightedRandomEffect {
        float Weight = 1;
        EffectData::EffectSet Effect;
        REFLECTED
    };
    using Effects = std::vector<WeightedRandomEffect>;
    struct BiomeEffects {
        IntegratedEffect::Biome Biome = IntegratedEffect::Biome::Invalid;
        Effects RandomEffects;
        REFLECTED
    };
    struct WaterDepthEffects {
        IntegratedEffect::WaterDepthLevel WaterDepthLevel = IntegratedEffect::WaterDepthLevel::Land;
        Effects RandomEffects;
        REFLECTED
    };

    // Where it happens.
    struct Spot {
        IntegratedEffect::Biome Biome = IntegratedEffect::Biome::Invalid;
        IntegratedEffect::WaterDepthLevel Depth = IntegratedEffect::WaterDepthLevel::Land;
        engine::Vec3 Position{0};
        engine::Quat Rotation{1, 0, 0, 0};
        engine::SceneObject* FollowingParent = nullptr;
        bool ComeForwardToCamera = false;
        bool GroundDecal = false;
        engine::Vec3 Scale{0};
    };
    static void Emit(std::string_view path, const Spot& spot);

    static void Precache(std::string_view path);  // with all that it may show and play
    static bool IsCached(std::string_view path);
    static void RequestProperEffectSet(std::string_view path, Biome biome, WaterDepthLevel level,
                                       std::function<void(const EffectData::EffectSet&)> callback);

    const EffectData::EffectSet* SelectEffectSet(Biome biome, WaterDepthLevel level) const;

    REFLECTED

private:
    using Callback = std::function<void(const IntegratedEffect&)>;
    static void RequestIntegratedEffect(std::string_view path, Callback callback);
    const Effects& ResolveEffects(Biome biome, WaterDepthLevel level) const;

    static inline std::map<std::string, std::shared_ptr<const IntegratedEffect>, std::less<>> CachedEffects;

    Effects _defaultEffects;
    std::vector<BiomeEffects> _effectsByBiome;
    std::vector<WaterDepthEffects> _waterDepthEffects;
};
