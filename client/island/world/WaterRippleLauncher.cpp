/*
 * Gives each named part its own ripples and feeds them the biome and water depth at the part's
 * place. The first frame builds the list and does one pass; after that only things that are not
 * static are followed, late in the frame.
 */
#include "world/WaterRippleLauncher.h"

#include "core/KUtility.h"
#include "engine/objects/ReflectComponent.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(WaterRippleLauncher, engine::Component,
                  FIELDS(_isStatic, _particleType, _canBeRiver, _riverParticleType, _attachedPartNames), CALLS())

void WaterRippleLauncher::OnFirstFrame() {
    for (const std::string& name : _attachedPartNames) {
        // This reference holds only until the next emplace_back on _parts.
        Part& part = _parts.emplace_back();
        part.Transform = KUtility::FindObjectByName(&Object(), name, false);
        part.Ripples.emplace_back(_particleType.Path, false);
        if (_canBeRiver)
            part.Ripples.emplace_back(_riverParticleType.Path, true);
    }
    ProcessWaterRipple();
}

void WaterRippleLauncher::OnLateFrame() {
    if (!_isStatic)
        ProcessWaterRipple();
}

void WaterRippleLauncher::OnDisable() {
    for (Part& part : _parts)
        for (WaterRipple& ripple : part.Ripples)
            ripple.Stop();
}

void WaterRippleLauncher::ProcessWaterRipple() {
    for (Part& part : _parts) {
        if (!part.Transform)
            continue;
        const engine::Vec3 position = part.Transform->Place().Position();
        const engine::Vec3 world = TerrainA6::ClientPositionToWorldPosition(position);
        const auto biome = TerrainA6::GetTileBiome(world);
        const auto depth = TerrainWater::GetWaterDepthLevel(TerrainA6::GetWaterDepth(world));
        // Still and river ripples get the same readings, and each decides for itself whether to
        // play.
        for (WaterRipple& ripple : part.Ripples)
            ripple.Process(biome, depth, position);
    }
}
