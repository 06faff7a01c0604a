/*
 * Turns the head, and more weakly the bones above it in the hierarchy, towards a target on top of
 * the posed motion. ForceUpdate runs once a frame: it may choose a new target, moves a remembered
 * look point towards the wished one within the limits, fades the whole effect in or out and then
 * turns the bones. The look point is kept as height, yaw and distance around the body, so that the
 * gaze swings around instead of cutting through it. The first run just sets that point straight
 * ahead.
 */
#include "render/bones/BoneLookAtTarget.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "core/Collisions.h"
#include "core/LayerHelper.h"
#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/physics/Collider.h"
#include "render/bones/IPosedBody.h"

namespace Maths = Utils::Maths;
using engine::SceneObject;
using engine::Vec3;
using Shared::Battle::BodyPart;

REFLECT_COMPONENT(BoneLookAtTarget, engine::Component,
                  FIELDS(_cullDistance, _maxLookDistance, _onlyLookAtRunWalkStand, _head, _inheritRatio, _numInherits,
                         _fixBoneRotation, _yawLimitDeg, _pitchLimitDeg, _distanceLimit, _headingSpeed),
                  CALLS())

BoneLookAtTarget::LookAtCoord BoneLookAtTarget::LookAtCoord::FromWorldPos(const Vec3& targetPos, const Vec3& bodyPos) {
    return {targetPos.y, Maths::CalcYawWithTarget(targetPos, bodyPos),
            glm::distance(Maths::Make2D(targetPos), Maths::Make2D(bodyPos))};
}

Vec3 BoneLookAtTarget::LookAtCoord::ToWorldPos(const Vec3& bodyPos) const {
    const Vec3 direction = Maths::CalcDirectionFromYaw(YawWorld) * Distance2D;
    return {bodyPos.x + direction.x, Height, bodyPos.z + direction.z};
}

BoneLookAtTarget::LookAtCoord BoneLookAtTarget::LookAtCoord::Lerp(const LookAtCoord& from, const LookAtCoord& to,
                                                                  float myYawWorld, float share) {
    share = std::clamp(share, 0.0f, 1.0f);
    // Both yaws are taken relative to the facing, so the look passes the front and not the back.
    // Facing 0, halfway from 120 to -120 is 0, where the shorter way would lead over 180.
    const float begin = Maths::NormalizeAngDeg(from.YawWorld - myYawWorld);
    const float end = Maths::NormalizeAngDeg(to.YawWorld - myYawWorld);
    return {std::lerp(from.Height, to.Height, share), Maths::NormalizeAngDeg(std::lerp(begin, end, share) + myYawWorld),
            std::lerp(from.Distance2D, to.Distance2D, share)};
}

void BoneLookAtTarget::OnFirstFrame() {
    _characterOwner = Object().Get<IPosedBody>();
    Init();
}

// Runs again from ForceUpdate as long as no bones are found, since the head may not be there in
// the first frame. Weights fall by _inheritRatio with each parent: at 0.5 they are 1, 0.5, 0.25.
void BoneLookAtTarget::Init() {
    if (!_head && _characterOwner)
        _head = _characterOwner->GetBodyPartTransform(BodyPart::Head, true);
    if (!_head)
        return;
    float weight = 1;
    SceneObject* bone = _head;
    for (int i = 0; i < _numInherits && bone; ++i, bone = bone->Parent(), weight *= _inheritRatio)
        _affectedBones.push_back({bone, weight});
    _activated = true;
}

void BoneLookAtTarget::SetActivated(bool isActivated) {
    // Repeating the same state must not reset the ratio, or the look would start anew.
    if (_activated == isActivated)
        return;
    _activated = isActivated;
    _globalRatio = 0;
    if (!isActivated)
        _target = nullptr;
}

void BoneLookAtTarget::SetLookTarget(SceneObject* target, bool findHead) {
    // Also puts off the automatic change, so that a target set from outside stays for at least 2
    // seconds.
    ResetNextLookTargetChangeTime();
    if (target && findHead && target != _target.Get()) {
        auto* character = target->Get<IPosedBody>();
        target = character ? character->GetBodyPartTransform(BodyPart::Head, true) : nullptr;
        // Without a head to look at, the target before is kept.
        if (!target)
            return;
    }
    _target = target;
}

void BoneLookAtTarget::ResetNextLookTargetChangeTime() {
    _nextLookTargetChange = engine::Time::Now + engine::Random::Range(2.0f, 10.0f);
}

void BoneLookAtTarget::ForceUpdate() {
    if (!_characterOwner || _lastFrame == engine::Time::Frame)
        return;
    _lastFrame = engine::Time::Frame;
    if (_affectedBones.empty())
        Init();
    if (!_head)
        return;
    const bool isAllowed = _characterOwner->IsAlive() && IsPoseNoticed(*_characterOwner, _cullDistance);
    if (isAllowed && AutoChangeTarget && _nextLookTargetChange < engine::Time::Now)
        ChangeTarget();

    const Vec3 forward = Place().Forward();
    const Vec3 body = Maths::Make2D(_head->Place().Position());
    if (!_hasLooked) {
        _hasLooked = true;
        _lastLookAtTarget = LookAtCoord::FromWorldPos(_head->Place().Position() + forward * 10000.0f, body);
        return;
    }
    // When looking isn't allowed the look point rests, while the ratio below still falls. The
    // bones thus go back to their motion gradually.
    if (isAllowed)
        MoveLook(forward, body);
    CalcGlobalRatio(isAllowed);
    if (_globalRatio > 0)
        TurnBones();
}

void BoneLookAtTarget::ChangeTarget() {
    ResetNextLookTargetChangeTime();
    // A target within reach is kept. One too far away is dropped and can be replaced in the same
    // call.
    if (_target && glm::distance(_target->Place().Position(), _head->Place().Position()) > _maxLookDistance)
        _target = nullptr;
    if (!_target)
        _target = FindRandomTarget();
}

// One of the nearest characters, sometimes none.
SceneObject* BoneLookAtTarget::FindRandomTarget() const {
    constexpr float NoTarget = 0.3f, Radius = 1000;
    constexpr int Nearest = 3;
    if (engine::Random::Value() < NoTarget)
        return nullptr;
    const Vec3 here = Place().Position();
    std::vector<std::pair<float, IPosedBody*>> found;
    for (const engine::Collider* collider :
         Utils::Collisions::OverlapSphere(here, Radius, Utils::LayerHelper::DefaultMask))
        if (auto* character = collider->Object().Get<IPosedBody>(); character && character != _characterOwner)
            found.emplace_back(glm::distance(here, collider->Place().Position()), character);
    if (found.empty())
        return nullptr;
    // Sorted by distance, as the choice is made from the front of the list.
    std::ranges::sort(found, {}, &std::pair<float, IPosedBody*>::first);
    const int choice = engine::Random::Range(0, std::min(static_cast<int>(found.size()) - 1, Nearest));
    return found[static_cast<std::size_t>(choice)].second->GetBodyPartTransform(BodyPart::Head, false);
}

void BoneLookAtTarget::MoveLook(const Vec3& forward, const Vec3& body) {
    // Without a target the wish is far ahead, which brings the look back to the front.
    const Vec3 wished = _target ? _target->Place().Position() : _head->Place().Position() + forward * 10000.0f;
    // The limits apply to the wished point before the blend. The share is a part of what remains:
    // a speed of 3 at 0.02 seconds covers 6 percent, so the look slows down as it arrives.
    _lastLookAtTarget =
        LookAtCoord::Lerp(_lastLookAtTarget, LookAtCoord::FromWorldPos(LimitTargetPos(forward, wished, body), body),
                          Maths::CalcYaw(forward), _headingSpeed * engine::Time::Delta);
    _lastLookTargetPos = _lastLookAtTarget.ToWorldPos(body);
}

Vec3 BoneLookAtTarget::LimitTargetPos(const Vec3& forward, Vec3 target, const Vec3& body) const {
    // A pitch limit of 0 or less means none.
    if (_pitchLimitDeg > std::numeric_limits<float>::min())
        target = Maths::LimitPitchWithTarget(target, _head->Place().Position(), -_pitchLimitDeg, _pitchLimitDeg);
    const float facing = Maths::CalcYaw(forward);
    const float aside = Maths::NormalizeAngDeg(Maths::CalcYawWithTarget(target, body) - facing);
    if (std::abs(aside) <= _yawLimitDeg)
        return target;
    // Beyond the yaw limit the point moves to the nearer edge: with a limit of 60, a target 100
    // degrees aside is looked for at 60, one at -100 at -60. It keeps its height and is at least
    // _distanceLimit away.
    const float distance = std::max(glm::distance(Maths::Make2D(target), body), _distanceLimit);
    const Vec3 limited = Maths::CalcDirectionFromYaw(facing + std::copysign(_yawLimitDeg, aside)) * distance;
    return {body.x + limited.x, target.y, body.z + limited.z};
}

void BoneLookAtTarget::CalcGlobalRatio(bool isAllowed) {
    const bool looks = isAllowed && _target && (!_onlyLookAtRunWalkStand || _characterOwner->IsLookAtAvailable());
    // Changes by 1 a second, so fading fully in or out takes a second, also when the target is
    // lost.
    _globalRatio = std::clamp(_globalRatio + (looks ? 1.0f : -1.0f) * engine::Time::Delta, 0.0f, 1.0f);
}

void BoneLookAtTarget::TurnBones() const {
    const engine::Quat fix = engine::FromEulerAngles(_fixBoneRotation);
    // From the farthest parent down to the head, because turning a parent moves its children. Each
    // direction is then measured from where the bone has come to be, and the head, with weight 1,
    // has the last word.
    for (auto affected = _affectedBones.rbegin(); affected != _affectedBones.rend(); ++affected) {
        if (!affected->Bone)
            continue;
        engine::Transform& bone = affected->Bone->Place();
        const Vec3 direction = Maths::Normalized(_lastLookTargetPos - bone.Position());
        // A bone exactly at the look point has no direction to turn to.
        if (direction == Vec3(0))
            continue;
        const engine::Quat posed = bone.Rotation(), turned = engine::LookRotation(direction) * fix;
        // A quaternion and its negative are the same rotation, so the sign is picked that gives
        // the shorter way. The blend is linear and shortens the quaternion, hence the normalizing.
        // glm::lerp takes shares from 0 to 1, so _inheritRatio has to stay in that range.
        bone.SetRotation(glm::normalize(
            glm::lerp(posed, glm::dot(posed, turned) < 0 ? -turned : turned, affected->Weight * _globalRatio)));
    }
}
