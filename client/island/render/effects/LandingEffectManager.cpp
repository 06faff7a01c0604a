/*
 * Loads the sounds and particles of landings when the component wakes, so that they are at hand
 * before the first landing, and then finds a set by ground and size.
 */
#include "render/effects/LandingEffectManager.h"

#include "engine/objects/ReflectComponent.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"

REFLECT(LandingEffectManager::LandingEffect, EffectSets)
REFLECT_COMPONENT(LandingEffectManager, engine::Component, FIELDS(LandingEffects), CALLS())

void LandingEffectManager::OnAwake() {
    for (const LandingEffect& effect : LandingEffects)
        for (const EffectData::EffectSet& set : effect.EffectSets) {
            SoundManager::PrepareEvent(set.Sound);
            ParticleManager::Cache(set.Particle);
        }
}

const EffectData::EffectSet* LandingEffectManager::GetEffectSet(Shared::Region::Biome biome,
                                                                ParticleSize particleSize) const {
    // Both enums serve as plain indexes, so the lists must keep the enums' order: Large is 2 and
    // needs a third set in its row. A negative value becomes a huge one and fails the same bounds
    // check.
    const auto row = static_cast<std::size_t>(biome);
    const auto column = static_cast<std::size_t>(particleSize);
    return row < LandingEffects.size() && column < LandingEffects[row].EffectSets.size()
               ? &LandingEffects[row].EffectSets[column]
               : nullptr;
}
