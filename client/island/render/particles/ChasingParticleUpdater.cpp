/*
 * Puts its object at a target's position plus an offset late in each frame, and disables itself
 * when the target or the parent is gone.
 */
#include "render/particles/ChasingParticleUpdater.h"

#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "render/particles/ParticleManager.h"

void ChasingParticleUpdater::Chase(engine::SceneObject& target, const engine::Vec3& offset, bool toGround) {
    SetEnabled(true);
    _chasingTarget = &target;
    _followingOffset = offset;
    _toGround = toGround;
    // Placed at once, for which the parent must be set already; without one it is disabled again
    // here.
    OnLateFrame();
}

void ChasingParticleUpdater::OnLateFrame() {
    const engine::SceneObject* parent = Object().Parent();
    if (!_chasingTarget || !parent)
        return SetEnabled(false);
    engine::Vec3 position = _chasingTarget->Place().Position() + parent->Place().Rotation() * _followingOffset;
    if (_toGround)
        position.y = ParticleManager::GroundHeight;
    Place().SetPosition(position);
}
