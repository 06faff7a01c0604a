/*
 * Fits a character's materials to the place where he stands. Each frame in which he is rendered,
 * it refreshes the list of lit materials when that is due, then moves ground colour, wetness and
 * lamp direction towards what the place asks for. The Update methods write to the materials only
 * when their value changes, so SetupMaterials has to hand all three values to a new list itself.
 */
#include "world/AmbientLighting.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/constants.hpp>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "render/bones/IPosedBody.h"
#include "render/particles/ParticleManager.h"
#include "world/AmbientLightingManager.h"
#include "world/NightLightGrid.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(AmbientLighting, engine::Component, FIELDS(_maxWetness, _wetParticleOnThreashold, _wetParticleType),
                  CALLS())

namespace {
// Picks the materials whose shader name contains "LitSphere"; the rest are never touched by this
// component.
std::vector<std::shared_ptr<engine::Material>> LitMaterials(const std::vector<engine::Renderer*>& renderers) {
    std::vector<std::shared_ptr<engine::Material>> lit;
    for (engine::Renderer* renderer : renderers)
        for (const auto& material : renderer->OwnMaterials())
            if (material && material->Shader().Name.find("LitSphere") != std::string::npos)
                lit.push_back(material);
    return lit;
}

// Whose light falls on that place: lava shines on all who stand beside it.
Shared::Region::Biome BiomeThatLights(const engine::Vec3& position) {
    using Shared::Region::Biome;
    constexpr float Near = 250;
    const auto biomeAt = [&](float x, float z) {
        return TerrainA6::GetTileBiome(TerrainA6::ClientPositionToWorldPosition(position + engine::Vec3(x, 0, z)));
    };
    const Biome own = biomeAt(0, 0);
    // Lava counts only for someone on volcanic ground, and only if it lies 250 units away along
    // one of the two axes; diagonals are not looked at.
    const bool isNearLava =
        own == Biome::Volcanic && (biomeAt(Near, 0) == Biome::Lava || biomeAt(-Near, 0) == Biome::Lava ||
                                   biomeAt(0, Near) == Biome::Lava || biomeAt(0, -Near) == Biome::Lava);
    return isNearLava ? Biome::Lava : own;
}
}

void AmbientLighting::SetupMaterials(const std::vector<engine::Renderer*>& renderers) {
    auto materials = LitMaterials(renderers);
    // Compares the pointers in order, so an unchanged set of meshes costs no writes.
    if (materials == _materialList)
        return;
    _materialList = std::move(materials);
    SetAmbientColorToMaterials();
    SetRotationToMaterials();
    SetWetnessToMaterials();
}

void AmbientLighting::RefreshMaterials() {
    // Searching all children is limited to about twice a second; a changed mesh may keep its own
    // look until then.
    if (!_materialTimer.CheckTime())
        return;
    constexpr float Period = 0.5f;
    _materialTimer = SimpleTimer(Period);
    SetupMaterials(Object().GetAllInChildren<engine::Renderer>());
}

void AmbientLighting::OnFrame() {
    const auto* body = Object().Get<IPosedBody>();
    // While he is not rendered everything stands still. Wetness set meanwhile is not lost, since
    // _prevWetness still holds the old value and the next rendered frame sees the difference.
    if (body && !body->WillBeRendered())
        return;
    RefreshMaterials();
    const engine::Vec3 position = body ? body->CurrentPosition() : Place().Position();
    UpdateAmbientColor(position);
    UpdateWetness();
    UpdateRotation(position);
}

void AmbientLighting::UpdateAmbientColor(const engine::Vec3& position) {
    const auto biome = BiomeThatLights(position);
    // Without a known biome he keeps the last colour.
    if (biome == Shared::Region::Biome::Invalid || !AmbientLightingManager::HasInstance())
        return;
    const AmbientLightingManager& manager = *AmbientLightingManager::Instance();
    // A new biome in the middle of a transition starts from the colour mixed so far, so nothing
    // jumps.
    if (std::exchange(_curBiome, biome) != biome) {
        _prevAmbientColor = _curAmbientColor;
        _targetAmbientColor = manager.GetAmbientColor(biome);
        // Where he appears, there is nothing to change from.
        _colorTransitionRatio = _prevAmbientColor.A == 0 ? 0.999f : 0;
    }
    // A ratio of 1 means finished and returns before any colour is written. That is why a first
    // appearance starts at 0.999: the next step takes it to 1 and writes the full target colour.
    if (_colorTransitionRatio >= 1)
        return;
    _colorTransitionRatio = std::min(_colorTransitionRatio + engine::Time::Delta / manager.TransitionTime, 1.0f);
    const auto blend = [&](float engine::Color::*part) {
        return std::lerp(_prevAmbientColor.*part, _targetAmbientColor.*part, _colorTransitionRatio);
    };
    using engine::Color;
    _curAmbientColor = {blend(&Color::R), blend(&Color::G), blend(&Color::B), blend(&Color::A)};
    SetAmbientColorToMaterials();
}

void AmbientLighting::UpdateWetness() {
    if (std::exchange(_prevWetness, Wetness) == Wetness)
        return;
    SetWetnessToMaterials();
    // Below the threshold the effect is stopped and its id cleared; from the threshold on it is
    // started once, since a nonzero id means that it already runs.
    if (Wetness < _wetParticleOnThreashold)
        ParticleManager::Stop(std::exchange(_wetParticleId, 0), true);
    else if (_wetParticleId == 0)
        _wetParticleId =
            ParticleManager::Emit(_wetParticleType, {.FollowingParent = &Object(), .UseLocalPosition = true});
}

void AmbientLighting::UpdateRotation(const engine::Vec3& position) {
    if (!NightLightGrid::HasInstance())
        return;
    // Taken as radians here, despite the method's name. Turning from 3.0 to -3.0 first shifts the
    // current angle by a full turn to about -3.28, leaving 0.28 to go instead of 6.
    const float target = NightLightGrid::Instance()->GetRotationDegree(position);
    if (target == _curRotation)
        return;
    // The short way round.
    if (target > _curRotation + glm::pi<float>())
        _curRotation += glm::two_pi<float>();
    else if (target < _curRotation - glm::pi<float>())
        _curRotation -= glm::two_pi<float>();
    constexpr float RotSpeed = 3;  // radians a second
    const float step = RotSpeed * engine::Time::Delta;
    // The clamp limits the turn to 0.05 radians in a frame of 1/60 second and keeps it from
    // overshooting the target.
    _curRotation += std::clamp(target - _curRotation, -step, step);
    SetRotationToMaterials();
}

void AmbientLighting::SetAmbientColorToMaterials() const {
    // Alpha 0 means that no colour has been found yet; the materials then keep the value they
    // have.
    for (const auto& material : _materialList)
        if (_curAmbientColor.A > 0)
            material->Set("_GroundAmbient", _curAmbientColor);
}

void AmbientLighting::SetRotationToMaterials() const {
    for (const auto& material : _materialList) {
        // At exactly 0 the shader's rotation is switched off altogether.
        material->SetKeyword("ROTATION_ON", _curRotation != 0);
        material->Set("_RotAngle", _curRotation);
    }
}

void AmbientLighting::SetWetnessToMaterials() const {
    for (const auto& material : _materialList) {
        material->SetKeyword("WETNESS_ON", Wetness > 0);
        material->Set("_Wetness", Wetness * _maxWetness);
    }
}
