/*
 * Keeps an animated body over its character when the motion itself carries the root bone away.
 * LateUpdateRootMotion has to run once the frame's pose is set, since it corrects the bones as it
 * finds them: first the yaw, unless the motion owns it, then the mesh's place.
 * ResetRootMotionOffset undoes the shift with the offset that the constructor kept.
 */
#include "player/RootMotionMovable.h"

#include <glm/gtc/quaternion.hpp>

#include "core/Maths.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "player/CharacterBehavior.h"

namespace Maths = Utils::Maths;
using engine::SceneObject;
using engine::Vec3;

REFLECT_COMPONENT(RootMotionExporter, engine::Component, FIELDS(RootMotionBoneName, RootMotionForward), CALLS())

RootMotionMovable::RootMotionMovable(CharacterBehavior& owner) : _owner(owner) {
    if (const SceneObject* mesh = owner.MeshObjectTransform())
        _initRootMotionWorldOffset = Maths::Make2D(mesh->Place().LocalPosition());
    if (const auto* exporter = owner.Object().GetInChildren<RootMotionExporter>())
        _rootMotionForward = exporter->RootMotionForward;
}

void RootMotionMovable::LateUpdateRootMotion(SceneObject& meshObject) {
    if (!_isServerSideRootMotionEnable || _isInPlaceMotion)
        return;
    if (!_useLocalRootMotionYaw)
        ApplyRootMotionYaw();
    ApplyRootMotionPosition(meshObject);
}

void RootMotionMovable::ApplyRootMotionYaw() const {
    SceneObject* bone = _owner.Bip001Transform();
    if (!bone)
        return;
    // With a w of 0 the bone's translation drops out and only its direction counts.
    const Vec3 forward(bone->Place().World() * engine::Vec4(_rootMotionForward, 0));
    const float delta = Maths::NormalizeAngDeg(Maths::CalcYaw(_owner.Place()) - Maths::CalcYaw(forward));
    // Multiplied from the left, the turn goes about the parent's y axis, not the bone's own.
    bone->Place().SetLocalRotation(glm::angleAxis(glm::radians(delta), Vec3(0, 1, 0)) * bone->Place().LocalRotation());
}

void RootMotionMovable::ApplyRootMotionPosition(SceneObject& meshObject) const {
    const SceneObject* bone = _owner.RootMotionTransform();
    if (!bone)
        return;
    // A bone at (0.3, 1, 0.5) in the mesh puts the mesh at (-0.3, 0, -0.5), so the height stays
    // with the motion.
    const Vec3 local = meshObject.Place().ToLocal(bone->Place().Position());
    meshObject.Place().SetLocalPosition({-local.x, 0, -local.z});
}

void RootMotionMovable::ResetRootMotionOffset(SceneObject& meshObject) const {
    meshObject.Place().SetLocalPosition(_initRootMotionWorldOffset);
}
