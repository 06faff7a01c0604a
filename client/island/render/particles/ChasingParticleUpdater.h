#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

// Keeps an effect beside something that moves.
class ChasingParticleUpdater : public engine::Component {
public:
    void Chase(engine::SceneObject& target, const engine::Vec3& offset, bool toGround);

    void OnLateFrame() override;
    void OnDisable() override { _chasingTarget = nullptr; }

private:
    engine::Ref<engine::SceneObject> _chasingTarget;
    engine::Vec3 _followingOffset{0};  // turned like the parent
    bool _toGround = false;
};
