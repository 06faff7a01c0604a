/*
 * Simulates a moving tip for each soft bone and turns the bone towards it. Reset makes the bones
 * from the component's own data, Add copies those of a costume part onto this character, and
 * Remove takes them away by type. In a late frame the spheres are first put into world space, then
 * each bone goes through rest pose, springs, spheres, limits and rotation. Bones update in list
 * order, so in a chain the parent should stand ahead of its child.
 */
#include "render/bones/JiggleBonesController.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

#include "core/Maths.h"
#include "core/VectorExtensions.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "render/bones/IPosedBody.h"

using engine::SceneObject;
using engine::Vec3;
using Utils::Maths::Normalized;

REFLECT(JiggleBonesController::JiggleBoneData, Bone, Length, TipMass, UseForwardGravity, YawStiffness, YawDamping,
        PitchStiffness, PitchDamping, AngleLimit)
REFLECT(JiggleBonesController::SphereConstraint, Bone, Center, Radius)
REFLECT_COMPONENT(JiggleBonesController, engine::Component, FIELDS(_jiggleBonesData, _sphereConstraints), CALLS())

void JiggleBonesController::OnCreate() {
    _owner = Object().Get<IPosedBody>();
    Reset();
}

void JiggleBonesController::Reset() {
    _jiggleBones.clear();
    for (const JiggleBoneData& data : _jiggleBonesData)
        if (data.Bone && data.Bone->Parent())
            _jiggleBones.emplace_back(data, 0);
}

void JiggleBonesController::Add(JiggleBonesController& source, const std::vector<SceneObject*>& bones, int type) {
    std::vector<SceneObject*> added;
    for (const JiggleBoneData& original : source._jiggleBonesData) {
        const SceneObject* model = original.Bone;
        if (!model || !model->Parent())
            continue;
        // A chain of soft bones is built anew among themselves.
        const auto isParent = [&](const SceneObject* bone) { return bone->Name == model->Parent()->Name; };
        // Parents are looked up by name, first among the given bones, then among those made by
        // this call. A chain therefore works only if the source lists a bone before the ones that
        // hang on it; otherwise the child is skipped with a warning.
        auto parent = std::ranges::find_if(bones, isParent);
        if (parent == bones.end()) {
            parent = std::ranges::find_if(added, isParent);
            if (parent == added.end()) {
                engine::Log::Warning(
                    engine::Concat("No bone ", model->Parent()->Name, " for ", model->Name, " to hang on"));
                continue;
            }
        }
        SceneObject& bone = Object().Owner().Create(model->Name, *parent);
        // The pose has to be set before the JiggleBone is made, since its constructor takes the
        // local pose as the rest pose.
        bone.Place().SetLocalPosition(model->Place().LocalPosition());
        bone.Place().SetLocalRotation(model->Place().LocalRotation());
        bone.Place().SetLocalScale(model->Place().LocalScale());
        added.push_back(&bone);
        JiggleBoneData data = original;
        data.Bone = &bone;
        _jiggleBones.emplace_back(data, type);
    }
}

void JiggleBonesController::Remove(int type) {
    std::erase_if(_jiggleBones, [type](const JiggleBone& bone) {
        if (bone.Type() != type)
            return false;
        if (SceneObject* object = bone.Data().Bone) {
            object->SetActive(false);
            engine::Destroy(*object);
        }
        return true;
    });
}

void JiggleBonesController::OnLateFrame() {
    // Without an IPosedBody on the object, the bones swing whether it is seen or not.
    if (_jiggleBones.empty() || (_owner && !_owner->WillBeRendered()))
        return;
    std::vector<Sphere> spheres;
    for (const SphereConstraint& constraint : _sphereConstraints)
        if (constraint.Bone)
            spheres.push_back({constraint.Bone->Place().ToWorld(constraint.Center),
                               constraint.Radius * constraint.Bone->Place().WorldScale().x});
    for (JiggleBone& bone : _jiggleBones)
        bone.Update(spheres);
}

JiggleBonesController::JiggleBone::JiggleBone(const JiggleBoneData& data, int type)
    : _data(data),
      _type(type),
      _basePos(data.Bone->Place().LocalPosition()),
      _baseRotation(data.Bone->Place().LocalRotation()) {}

void JiggleBonesController::JiggleBone::Update(const std::vector<Sphere>& spheres) {
    if (!_data.Bone || !_data.Bone->Parent())
        return;
    engine::Transform& bone = _data.Bone->Place();
    const engine::Transform& parent = _data.Bone->Parent()->Place();
    const float scale = bone.WorldScale().x, length = scale * _data.Length;
    // The rest pose comes from the parent and the stored local values, not from the bone itself,
    // whose rotation was overwritten in the last frame.
    const Vec3 root = parent.ToWorld(_basePos);
    const engine::Quat rest = parent.Rotation() * _baseRotation;
    _forward = rest * Vec3(-1, 0, 0);  // bones lie along their negative x axis
    _up = rest * Vec3(0, 1, 0);
    _left = rest * Vec3(0, 0, 1);
    const Vec3 goal = root + _forward * length;

    // After a pause it begins at rest; a long frame must not make the springs burst.
    constexpr float LongestPause = 0.5f, LongestStep = 0.066f;
    const float now = engine::Time::Now;
    if (_lastUpdateTime < 0 || now - _lastUpdateTime > LongestPause) {
        _lastUpdateTime = now;
        _tipPos = goal;
        _tipVel = Vec3(0);
    }
    // Time beyond the longest step is dropped, not caught up: a frame of 0.2 s moves the tip by
    // 0.066 s.
    const float delta = std::min(now - _lastUpdateTime, LongestStep);
    _lastUpdateTime = now;
    ApplyEuler(delta, goal, scale);
    ApplySphereConstraint(spheres);
    const Vec3 direction = ApplyLimit(goal, root, length);

    // At rest this yields `_up` again, and the bone's negative x axis lands on `direction`. If
    // `direction` runs along `_left`, the cross product is zero and the bone keeps the rotation it
    // has.
    const Vec3 up = Normalized(glm::cross(direction, _left));
    if (up != Vec3(0))
        bone.SetRotation(engine::LookRotation(glm::cross(up, direction), up));
    bone.SetPosition(root);
}

// The springs act along `_left` and `_up` only; the length of the bone is restored by ApplyLimit.
// Velocity changes first and already moves the tip in the same step. A tip without speed or mass
// that is 1 off along `_left`, with a stiffness of 100 and a step of 0.02 s, gains a speed of 2
// and moves 0.04.
void JiggleBonesController::JiggleBone::ApplyEuler(float delta, const Vec3& goal, float scale) {
    const Vec3 away = goal - _tipPos;
    Vec3 acceleration = (_data.UseForwardGravity ? _forward : Vec3(0, -1, 0)) * (_data.TipMass * scale);
    acceleration += _left * (glm::dot(away, _left) * _data.YawStiffness - glm::dot(_tipVel, _left) * _data.YawDamping) +
                    _up * (glm::dot(away, _up) * _data.PitchStiffness - glm::dot(_tipVel, _up) * _data.PitchDamping);
    _tipVel += acceleration * delta;
    _tipPos += _tipVel * delta;
}

void JiggleBonesController::JiggleBone::ApplySphereConstraint(const std::vector<Sphere>& spheres) {
    for (const Sphere& sphere : spheres)
        if (glm::distance(sphere.Centre, _tipPos) < sphere.Radius) {
            _tipPos = Utils::Maths::KeepDistancePos(sphere.Centre, _tipPos, sphere.Radius);
            _tipVel = Vec3(0);
        }
}

// Keeps the bone's length and the angle that it may reach; gives where it points.
Vec3 JiggleBonesController::JiggleBone::ApplyLimit(const Vec3& goal, const Vec3& root, float length) {
    Vec3 direction = Normalized(_tipPos - root);
    if (direction == Vec3(0))
        direction = _forward;
    // Rounding can push the dot product slightly past 1, where acos gives no number.
    const float angle = glm::degrees(std::acos(std::clamp(glm::dot(direction, _forward), -1.0f, 1.0f)));
    if (_data.AngleLimit < angle) {
        // The tip is put at sin(limit) times the length from the goal, on the side where it was.
        // For a length of 10 and 45 degrees that is 7.07, and no point so near the goal lies more
        // than 45 degrees off as seen from the root. This holds for limits up to 90.
        _tipPos = goal - Normalized(goal - _tipPos) * std::sin(glm::radians(_data.AngleLimit)) * length;
        direction = Normalized(_tipPos - root);
    }
    _tipPos = root + direction * length;
    _tipVel -= Utils::Extensions::NearestPointOnAxis(direction, _tipVel, true);
    return direction;
}
