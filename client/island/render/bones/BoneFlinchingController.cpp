/*
 * Adds a short, fading turn to the struck bone and some of its parents after the motion has posed
 * them. TakeBoneFlinching picks the bones and starts the clock, and ForceUpdateFirst applies the
 * swing for the current moment, once a frame. Before the swing the poses of these bones, and of
 * the limbs to be held, are noted in _movedBones. OnFrame restores them at the start of the next
 * frame, so that jolts don't add up.
 */
#include "render/bones/BoneFlinchingController.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/gtc/quaternion.hpp>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "render/bones/IPosedBody.h"

using engine::SceneObject;
using engine::Vec2;

REFLECT_COMPONENT(BoneFlinchingController, engine::Component,
                  FIELDS(_isLimbCanceling, _numIter, _cullDistance, _flinchDeg, _flinchDuration), CALLS())

namespace {
constexpr Vec2 DefaultFlinchingLerpSample[]{{0, 0},        {0.06f, 1},     {0.125f, 0.9f}, {0.18f, 1},
                                            {0.25f, 0.9f}, {0.31f, 0.95f}, {0.7f, 0},      {1, 0}};
}

float BoneFlinchingController::SampleFlinching(float flPercent, std::span<const Vec2> samples) {
    if (samples.empty())
        samples = DefaultFlinchingLerpSample;
    for (std::size_t i = 1; i < samples.size(); ++i) {
        const Vec2 from = samples[i - 1], to = samples[i];
        if (flPercent < to.x && to.x > from.x)
            return std::lerp(from.y, to.y, std::clamp((flPercent - from.x) / (to.x - from.x), 0.0f, 1.0f));
    }
    return samples.back().y;
}

void BoneFlinchingController::OnFirstFrame() {
    _characterOwner = Object().Get<IPosedBody>();
    CacheLimbBones(Object());
}

bool BoneFlinchingController::IsLimbBone(std::string_view boneName) {
    return boneName == "Bip001_L_Foot" || boneName == "Bip001_R_Foot" || boneName == "Bip001_L_Hand" ||
           boneName == "Bip001_R_Hand";
}

// Jolts end before the hips, and at whatever is not part of the skeleton.
bool BoneFlinchingController::IsFlinchProhibitedBone(const SceneObject& bone) {
    const auto has = [&](std::string_view part) { return bone.Name.find(part) != std::string::npos; };
    return !bone.Parent() || !bone.Parent()->Parent() || bone.Name == "Bip001_Pelvis" || !has("Bip001_") ||
           has("Bip001_Belly") || has("Attachment");
}

void BoneFlinchingController::CacheLimbBones(SceneObject& object) {
    if (IsLimbBone(object.Name))
        _limbBones.emplace_back(&object);
    for (SceneObject* child : object.Children())
        CacheLimbBones(*child);
}

// The old jolt is dropped first, so a new hit replaces it and null leaves no bone to swing.
void BoneFlinchingController::TakeBoneFlinching(SceneObject* flinchBone) {
    _boneFlinchBeginTime = engine::Time::Now;
    _boneFlinchList.clear();
    if (!flinchBone)
        return;
    if (_isLimbCanceling)
        UpdateCancelingLimbBones(*flinchBone);
    constexpr float Radians = 0.2f, Weaker = 0.7f;
    // The product is taken as radians: a _flinchDeg of 2 gives 0.4, about 22.9 degrees.
    const engine::Vec3 swing = Utils::Maths::RandomSignVector(1) * glm::degrees(_flinchDeg * Radians);
    float amplitude = 1;
    // Goes up from the struck bone with amplitudes 1, 0.7, 0.49 and so on. The struck bone itself
    // isn't tested against the prohibited ones, just its parents are.
    for (SceneObject* bone = flinchBone; static_cast<int>(_boneFlinchList.size()) < _numIter; amplitude *= Weaker) {
        _boneFlinchList.push_back({bone, swing * amplitude});
        bone = bone->Parent();
        if (!bone || IsFlinchProhibitedBone(*bone))
            break;
    }
}

void BoneFlinchingController::UpdateCancelingLimbBones(const SceneObject& flinchBone) {
    _cancelingLimbBones.clear();
    for (const auto& limb : _limbBones) {
        // A limb that is hit itself has to jolt, so it isn't held.
        if (!limb || limb->Name == flinchBone.Name)
            continue;
        // The parent goes in before its limb, because moving the parent carries the limb along.
        // The limb is then set last and ends exactly in its place, while the parent goes halfway
        // back.
        if (SceneObject* parent = limb->Parent())
            _cancelingLimbBones.push_back({parent, 0.5f});
        _cancelingLimbBones.push_back({limb, 1});
    }
}

// Before the motions go on. Else whatever turns the bones later would take the jolt for a part of the motion.
void BoneFlinchingController::OnFrame() {
    for (const MovedBone& moved : _movedBones)
        moved.PutBack();
    _movedBones.clear();
}

void BoneFlinchingController::ForceUpdateFirst() {
    // A negative time means that no jolt is running. The frame number keeps OnLateFrame from
    // turning the bones a second time after an earlier call in the same frame.
    if (_boneFlinchBeginTime < 0 || _lastFrame == engine::Time::Frame)
        return;
    _lastFrame = engine::Time::Frame;
    const float elapsed = engine::Time::Now - _boneFlinchBeginTime;
    if (elapsed >= _flinchDuration) {
        _boneFlinchBeginTime = -1;
        _boneFlinchList.clear();
    } else if (_characterOwner && IsPoseNoticed(*_characterOwner, _cullDistance)) {
        Jolt(elapsed / _flinchDuration);
    }
}

// Everything is noted before anything turns. A bone can be in both lists, such as a forearm above
// a held hand, and both of its records then have the pose of the motion, so the order of putting
// back doesn't matter.
void BoneFlinchingController::Jolt(float share) {
    for (const BoneFlinchInfo& flinch : _boneFlinchList)
        if (flinch.BoneFlinchHitBone)
            _movedBones.emplace_back(*flinch.BoneFlinchHitBone);
    for (LimbBoneInfo& limb : _cancelingLimbBones)
        if (limb.Transform) {
            _movedBones.emplace_back(*limb.Transform);
            limb.StoreCurrentOrientations();
        }
    const float swing = SampleFlinching(share);
    for (const BoneFlinchInfo& flinch : _boneFlinchList)
        if (flinch.BoneFlinchHitBone) {
            engine::Transform& bone = flinch.BoneFlinchHitBone->Place();
            // Multiplied from the right, the swing turns the bone about its own axes. At swing 0
            // it changes nothing.
            bone.SetLocalRotation(bone.LocalRotation() *
                                  engine::FromEulerAngles(flinch.BoneFlinchInitialDisplace * swing));
        }
    for (const LimbBoneInfo& limb : _cancelingLimbBones)
        limb.CancelingOrientations();
}

BoneFlinchingController::MovedBone::MovedBone(engine::SceneObject& bone)
    : Bone(&bone), Position(bone.Place().LocalPosition()), Rotation(bone.Place().LocalRotation()) {}

void BoneFlinchingController::MovedBone::PutBack() const {
    if (!Bone)
        return;
    Bone->Place().SetLocalPosition(Position);
    Bone->Place().SetLocalRotation(Rotation);
}

void BoneFlinchingController::LimbBoneInfo::StoreCurrentOrientations() {
    if (!Transform)
        return;
    Position = Transform->Place().Position();
    Rotation = Transform->Place().Rotation();
}

// Works in world space, so it undoes what the parents' jolt did to this bone. Weight 1 gives the
// stored place, 0.5 the middle between that and the jolted one.
void BoneFlinchingController::LimbBoneInfo::CancelingOrientations() const {
    if (!Transform)
        return;
    engine::Transform& place = Transform->Place();
    place.SetRotation(glm::slerp(place.Rotation(), Rotation, CancelingWeight));
    place.SetPosition(glm::mix(place.Position(), Position, CancelingWeight));
}
