/*
 * Finds effects by path, loads them when needed, and picks a particle and a sound that suit the
 * biome and the water depth. Requests share one cache: a hit answers before the call returns, a
 * miss answers once the asset has arrived, or not at all. Emit builds on RequestProperEffectSet,
 * and that on RequestIntegratedEffect; the random choice is made when the effect is at hand.
 * Callers therefore cannot count on their callback being run.
 */
#include "render/effects/IntegratedEffect.h"

#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "core/WeightedCandidate.h"
#include "engine/objects/SceneObject.h"
#include "engine/types/Reflect.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"

using EffectData::EffectSet;

REFLECT(EffectData::EffectSet, Sound, Particle)
REFLECT(IntegratedEffectType, Path)
REFLECT(IntegratedEffect::WeightedRandomEffect, Weight, Effect)
REFLECT(IntegratedEffect::BiomeEffects, Biome, RandomEffects)
REFLECT(IntegratedEffect::WaterDepthEffects, WaterDepthLevel, RandomEffects)
REFLECT(IntegratedEffect, _defaultEffects, _effectsByBiome, _waterDepthEffects)

void IntegratedEffect::RequestIntegratedEffect(std::string_view path, Callback callback) {
    if (path.empty())
        return;
    if (const auto cached = CachedEffects.find(path); cached != CachedEffects.end())
        return callback(*cached->second);
    // Nobody waits for an effect but the world that would show it.
    if (ParticleManager* stage = ParticleManager::Instance())
        AssetBundleManager::RequestAsset<IntegratedEffect>(*stage, path,
                                                           [path = std::string(path), callback = std::move(callback)](
                                                               const std::shared_ptr<IntegratedEffect>& effect) {
                                                               // A failed load is not stored, so the next request
                                                               // for the path tries again. The callback gets the
                                                               // object that the cache holds.
                                                               if (effect)
                                                                   callback(*(CachedEffects[path] = effect));
                                                           });
}

bool IntegratedEffect::IsCached(std::string_view path) {
    return CachedEffects.contains(path);
}

void IntegratedEffect::Precache(std::string_view path) {
    if (IsCached(path))
        return;
    RequestIntegratedEffect(path, [](const IntegratedEffect& effect) {
        // Which candidate will be shown is decided later, so those of each biome and depth are
        // prepared along with the defaults.
        const auto prepare = [](const Effects& effects) {
            for (const WeightedRandomEffect& candidate : effects) {
                ParticleManager::Cache(candidate.Effect.Particle);
                SoundManager::PrepareEvent(candidate.Effect.Sound);
            }
        };
        prepare(effect._defaultEffects);
        for (const BiomeEffects& biome : effect._effectsByBiome)
            prepare(biome.RandomEffects);
        for (const WaterDepthEffects& depth : effect._waterDepthEffects)
            prepare(depth.RandomEffects);
    });
}

const IntegratedEffect::Effects& IntegratedEffect::ResolveEffects(Biome biome, WaterDepthLevel level) const {
    // Water goes before biome, and biome before the default. A depth without an entry of its own
    // falls through to the biome, but a matching entry ends the search even if its list is empty.
    if (level != WaterDepthLevel::Land)
        for (const WaterDepthEffects& depth : _waterDepthEffects)
            if (depth.WaterDepthLevel == level)
                return depth.RandomEffects;
    for (const BiomeEffects& effects : _effectsByBiome)
        if (effects.Biome == biome)
            return effects.RandomEffects;
    return _defaultEffects;
}

const EffectSet* IntegratedEffect::SelectEffectSet(Biome biome, WaterDepthLevel level) const {
    // The result points into this effect's own lists, so it must not outlive the effect; it is
    // null if nothing was selected.
    const auto* selected = WeightedCandidate::Select(ResolveEffects(biome, level));
    return selected ? &selected->Effect : nullptr;
}

void IntegratedEffect::RequestProperEffectSet(std::string_view path, Biome biome, WaterDepthLevel level,
                                              std::function<void(const EffectSet&)> callback) {
    // The captures are copies, since the callback may run after this call has returned.
    RequestIntegratedEffect(path, [=](const IntegratedEffect& effect) {
        if (const EffectSet* set = effect.SelectEffectSet(biome, level))
            callback(*set);
    });
}

void IntegratedEffect::Emit(std::string_view path, const Spot& spot) {
    // `parent` turns null when the object is destroyed, which looks the same as never having had
    // one. The flag tells the two apart once the effect has arrived: particles without a parent
    // are shown, those whose parent has vanished are not.
    const bool isFollowing = spot.FollowingParent;
    RequestProperEffectSet(path, spot.Biome, spot.Depth,
                           [spot, isFollowing, parent = engine::Ref(spot.FollowingParent)](const EffectSet& set) {
                               if (!isFollowing || parent)
                                   ParticleManager::Emit(set.Particle, {.Position = spot.Position,
                                                                        .Rotation = spot.Rotation,
                                                                        .Scale = spot.Scale,
                                                                        .FollowingParent = parent,
                                                                        .ComeForwardToCamera = spot.ComeForwardToCamera,
                                                                        .GroundDecal = spot.GroundDecal});
                               // The sound plays even if the parent is gone, at the fixed position
                               // of the spot.
                               SoundManager::PlayEvent(set.Sound, SoundPosition::Fix(spot.Position));
                           });
}
