/*
 * Keeps at most one particle effect alive for a ripple and moves it along with its owner. Process
 * decides in each call: it stops the effect where the water does not suit, otherwise emits it if
 * there is none and places it.
 */
#include "world/WaterRipple.h"

#include <cmath>

#include <glm/trigonometric.hpp>

#include "engine/objects/SceneObject.h"
#include "render/particles/ParticleManager.h"
#include "world/TerrainA6.h"

WaterRipple::WaterRipple(std::string particlePath, bool isRiver)
    : _particlePath(std::move(particlePath)), _isRiver(isRiver) {
    ParticleManager::Cache(_particlePath);
}

bool WaterRipple::IsPlayable(Biome biome, WaterDepthLevel depthLevel) const {
    if (depthLevel == WaterDepthLevel::Land)
        return false;
    if (_isRiver)
        return biome == Biome::River;
    // Compares by the order of the Biome enumerators, so moving them changes where ripples appear.
    return (biome >= Biome::PebbleBeach && biome <= Biome::WarmOcean) || biome == Biome::Lake;
}

void WaterRipple::Process(Biome biome, WaterDepthLevel depthLevel, const engine::Vec3& position) {
    if (!IsPlayable(biome, depthLevel))
        return Stop();
    CheckEmit();
    Update(position);
}

void WaterRipple::CheckEmit() {
    if (_waterParticleId == 0)
        _waterParticleId = ParticleManager::Emit(_particlePath, {});
}

void WaterRipple::Update(const engine::Vec3& position) const {
    engine::SceneObject* ripple = ParticleManager::Instance()->GetParticleIfLoaded(_waterParticleId);
    // Until the effect has loaded there is nothing to move; the next Process tries again.
    if (!ripple)
        return;
    ripple->Place().SetLocalPosition({position.x, 0, position.z});
    if (!_isRiver)
        return;
    const engine::Vec2 flow = TerrainA6::GetWaterFlow(TerrainA6::ClientPositionToWorldPosition(position));
    // A flow of (1, 0) gives a turn of -90 degrees, and (0, 1) gives -180.
    ripple->Place().SetLocalRotation(engine::FromEulerAngles({90, -glm::degrees(std::atan2(flow.y, flow.x)) - 90, 0}));
}

void WaterRipple::Stop() {
    ParticleManager::Stop(std::exchange(_waterParticleId, 0), false);
}
