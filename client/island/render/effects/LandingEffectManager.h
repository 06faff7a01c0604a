#pragma once

#include <vector>

#include "core/KSingleton.h"
#include "render/effects/IntegratedEffect.h"

// What landing on each kind of ground looks and sounds like.
class LandingEffectManager : public KSingleton<LandingEffectManager> {
public:
    enum class ParticleSize { Small, Medium, Large };

    struct LandingEffect {
        std::vector<EffectData::EffectSet> EffectSets;  // by size
        REFLECTED
    };

    const EffectData::EffectSet* GetEffectSet(Shared::Region::Biome biome, ParticleSize particleSize) const;

    REFLECTED_COMPONENT(LandingEffectManager)

protected:
    void OnAwake() override;

private:
    std::vector<LandingEffect> LandingEffects;  // by biome
};
