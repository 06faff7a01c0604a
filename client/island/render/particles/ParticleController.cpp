/*
 * Two components adjust an effect: one corrects its position whenever it is enabled, the other
 * carries the alpha of the start colour into its material frame by frame.
 */
#include "render/particles/ParticleController.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/render/Material.h"
#include "engine/render/ParticleSystem.h"
#include "render/MainCamera.h"
#include "render/particles/ParticleManager.h"

REFLECT_MEMBER_ENUM(ParticleController, ParticlePositionMode, Default, Ground, ForwardToCamera)
REFLECT_COMPONENT(ParticleController, engine::Component, FIELDS(_positionMode), CALLS())
REFLECT_COMPONENT(ParticleAlphaDeliverer, engine::Component, FIELDS(), CALLS())

void ParticleController::OnEnable() {
    // Ground replaces the height alone: (3, 9, 4) becomes (3, 5, 4). Without a camera,
    // ForwardToCamera leaves the position as it is.
    engine::Vec3 position = Place().Position();
    if (_positionMode == ParticlePositionMode::Ground)
        position.y = ParticleManager::GroundHeight;
    else if (_positionMode == ParticlePositionMode::ForwardToCamera && MainCamera::HasInstance())
        position -= MainCamera::Instance()->Place().Forward() * ParticleManager::ForwardDistance;
    Place().SetPosition(position);
}

void ParticleAlphaDeliverer::OnFrame() {
    auto* particles = Object().Get<engine::ParticleSystem>();
    // Nothing is written without a particle system or a material.
    if (const auto material = particles ? particles->OwnMaterial() : nullptr)
        material->Set("_Cutoff", particles->StartColor.A);
}
