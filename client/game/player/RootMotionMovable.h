#pragma once

#include <string>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

class CharacterBehavior;

// On models whose root bone has another name, or looks elsewhere than along +z.
class RootMotionExporter : public engine::Component {
public:
    std::string RootMotionBoneName = "Bip001";
    engine::Vec3 RootMotionForward{0, 0, 1};

    REFLECTED_COMPONENT(RootMotionExporter)
};

// Some motions carry the body away from where its character stands. The server decides about the place and the
// direction; this puts the body back there after each frame of the motion.
class RootMotionMovable {
public:
    explicit RootMotionMovable(CharacterBehavior& owner);

    void SetServerSideRootMotionEnable(bool isEnabled) { _isServerSideRootMotionEnable = isEnabled; }
    void SetInPlaceMotionMode(bool isInPlace) { _isInPlaceMotion = isInPlace; }         // the body sits on something
    void SetLocalRootMotionYawMode(bool isLocal) { _useLocalRootMotionYaw = isLocal; }  // the motion turns it

    void LateUpdateRootMotion(engine::SceneObject& meshObject);
    void ResetRootMotionOffset(engine::SceneObject& meshObject) const;

private:
    void ApplyRootMotionYaw() const;
    void ApplyRootMotionPosition(engine::SceneObject& meshObject) const;

    CharacterBehavior& _owner;
    engine::Vec3 _initRootMotionWorldOffset{0};
    engine::Vec3 _rootMotionForward{0, 0, 1};
    bool _isServerSideRootMotionEnable = true;
    bool _isInPlaceMotion = false;
    bool _useLocalRootMotionYaw = false;
};
