// How the body of an animal moves: its place, its bones and its motions.
#include "creatures/AnimalBehavior.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>

#include "core/KUtility.h"
#include "core/Maths.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "creatures/AnimalFrameworkResource.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/assets/Assets.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"
#include "gamedata/Animals.h"
#include "messages/entities/Movement.h"
#include "net/Connections.h"
#include "player/PathMovable.h"
#include "player/RootMotionMovable.h"
#include "render/bones/BoneFlinchingController.h"
#include "render/bones/BoneLookAtTarget.h"
#include "render/bones/BoneMergeable.h"
#include "render/particles/ParticleManager.h"
#include "render/shadows/PlaneShadows.h"
#include "shared/NetworkEnums.h"
#include "world/AmbientLighting.h"

namespace Maths = Utils::Maths;
using engine::ClipState;
using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using engine::WrapMode;

REFLECT_COMPONENT(AnimalBehavior, CharacterBehavior,
                  FIELDS(UIViewScale, AnimalFrameworkResource, _animationBlendingInfo, _motionName,
                         _playAnimationOnStart, _pauseAtFrame, _animationStartDelay, _bodyPartHead, _bodyPartBody,
                         _bodyPartArm, _bodyPartArmR, _bodyPartLeg, _bodyPartLegR, _bodyPartTail, _bodyPartBack,
                         _bodyPartBip001, _shadowOff, _processDepth, _collidableJointNames, _collisionRadius,
                         _closedEyes, _nightEyes, _dieTexture, _lootableRimMax, _lootableRimMin, _lootableRimIntensity),
                  CALLS())

AnimalBehavior::AnimalBehavior() = default;
AnimalBehavior::~AnimalBehavior() = default;

// The clips are loaded and the eye objects collected before the eyes get their first status, so
// SetEyeStatus already has full lists to work with.
void AnimalBehavior::OnCreate() {
    CharacterBehavior::OnCreate();
    if (!_shadowOff)
        Shadows = Object().Get<PlaneShadows>();
    if (!_animationBlendingInfo.empty())
        _blending = engine::Assets::Load<AnimationBlendingInfo>(_animationBlendingInfo);
    // A name that has no object is skipped, so a list can be shorter than its names and positions
    // in the two need not match.
    const auto find = [this](const std::vector<std::string>& names, auto& objects) {
        for (const std::string& name : names)
            if (SceneObject* object = KUtility::FindObjectByName(&Object(), name, true))
                objects.emplace_back(object);
    };
    find(_closedEyes, _lids);
    find(_nightEyes, _glowingEyes);
    find(_collidableJointNames, _collidableJoints);
    LoadAnimationClips();
    SetEyeStatus(EyeStatus::Normal);
}

// The first skinned renderer stands for the whole animal when WillBeRendered asks whether it is
// seen. An animal without one leaves it null, which counts as seen.
void AnimalBehavior::OnFirstFrame() {
    const auto renderers = Object().GetAllInChildren<engine::SkinnedMeshRenderer>(true);
    _mainRenderer = renderers.empty() ? nullptr : renderers.front();
    Object().Get<AmbientLighting>()->SetupMaterials({renderers.begin(), renderers.end()});
    RegisterRenderers(renderers);
    for (const char* effect :
         {"Particle/FX_BloodBurst_Strike_01.prefab", "Particle/FX_Marking_01.prefab", "Particle/FX_Stunned_01.prefab"})
        ParticleManager::Cache(effect);
    _boneFlinchingController = Object().Get<BoneFlinchingController>();
    _lookAtController = Object().Get<BoneLookAtTarget>();
    TryPlayDefaultMotion();
}

// The velocity is measured before the path moves the animal, so it covers the way made since the
// last measurement, including the previous frame's path step. The colours go to the renderers
// last, so a change made by the steps above shows in the same frame.
void AnimalBehavior::OnFrame() {
    if (_shakeTimer.CheckTime())
        SelectShakeTrees();
    UpdateVelocity();
    PathMovable().Process();
    ProcessRotation();
    CheckCurrentTile(false);
    ProcessFade();
    ProcessSelected();
    ProcessRimLight();
    ProcessMarkingParticle();
    ProcessAffectNearObject();
    ProcessEyes();
    _rendererProxy.SetColor(_color);
    _rendererProxy.SetSubColor(_tensionColor);
}

// An unseen animal skips all of this, its root motion included. The bone merge comes last, after
// the look-at and the root motion have had their turn in this frame.
void AnimalBehavior::OnLateFrame() {
    if (!WillBeRendered())
        return;
    if (_lookAtController && _lookAtController->Enabled())
        _lookAtController->ForceUpdate();
    ProcessWaterDepth();
    if (SceneObject* mesh = MeshObjectTransform())
        RootMotionMovable().LateUpdateRootMotion(*mesh);
    if (_boneMergeable)
        _boneMergeable->UpdateBoneMergeSet();
}

void AnimalBehavior::OnDestroy() {
    Destroyed(*this);
}

std::string AnimalBehavior::GetName() const {
    return _animalName.empty() ? Yaml::AnimalYaml::GetName(EntityTypeId) : _animalName;
}

// --- Where it is

Vec3 AnimalBehavior::CurrentPosition() const {
    return Place().Position();
}

void AnimalBehavior::SetCurrentPosition(const Vec3& position) {
    Place().SetPosition(position);
}

// Without snap only the goal is set and ProcessRotation turns towards it frame by frame. With snap
// both yaws become equal, so nothing is left to turn.
void AnimalBehavior::TurnToYaw(float yaw, bool snap) {
    _destYaw = yaw;
    if (!snap)
        return;
    _curYaw = yaw;
    Place().SetLocalEulerAngles({0, yaw, 0});
}

void AnimalBehavior::ProcessRotation() {
    constexpr float Unnoticed = 1;
    const float way = Maths::NormalizeAngDeg(_destYaw - _curYaw);
    if (std::abs(way) < Unnoticed)
        return;
    // The clamp limits the turn to one frame's share and also keeps it from overshooting. At a
    // speed of 180 and a frame of 0.05 s the step is 9: with 90 degrees to go it turns 9, with 5
    // to go it turns just 5. Less than one degree is left as it is.
    const float step = _rotateSpeed * Time::Delta;
    _curYaw += std::clamp(way, -step, step);
    Place().SetLocalEulerAngles({0, _curYaw, 0});
}

void AnimalBehavior::UpdateVelocity() {
    const float elapsed = Time::Now - _prevMoveTime;
    // A negative _prevMoveTime means that nothing has been measured yet; that first call must go
    // on to store a position. Later calls with no time elapsed stop here, because the division
    // below would be by zero.
    if (_prevMoveTime >= 0 && elapsed <= 0)
        return;
    const Vec3 position = CurrentPosition();
    // Half a unit in 0.1 s gives a speed of 5. IsMoving compares with exact zero, so the smallest
    // shift counts as moving.
    CurrentVelocity = _prevMoveTime < 0 ? Vec3(0) : (position - _prevPosition) / elapsed;
    IsMoving = CurrentVelocity != Vec3(0);
    _prevMoveTime = Time::Now;
    _prevPosition = position;
}

PathMovable& AnimalBehavior::PathMovable() {
    if (!_pathMovable) {
        // The leading :: names the class, since the plain name means this method here. The handler
        // is added only on creation, so each processed movement is handled once.
        _pathMovable = std::make_unique<::PathMovable>(*this);
        _pathMovable->MovementProcessed.Add(*this, &AnimalBehavior::OnMovementProcessed);
    }
    return *_pathMovable;
}

void AnimalBehavior::HandleMoveMsg(const Messages::Move& message) {
    PathMovable().HandleMoveMsg(message);
}

// A movement without a positive turning speed falls back to the initial one, so a speed from an
// earlier movement does not linger.
void AnimalBehavior::OnMovementProcessed(const Messages::Movement& movement) {
    _rotateSpeed = movement.RotSpeed > 0 ? movement.RotSpeed : InitRotateSpeed;
    PlayAnimationMovement(movement);
}

void AnimalBehavior::ProcessWaterDepth() {
    if (_processDepth && !Session::IsPrologueMode())
        CharacterBehavior::ProcessWaterDepth();
}

// --- Its body

engine::ClipPlayer* AnimalBehavior::Anim() const {
    // Only a player that was found is kept. While there is none, each call searches again, so one
    // that is added later is still picked up.
    if (!_anim)
        _anim = Object().GetInChildren<engine::ClipPlayer>(true);
    return _anim;
}

SceneObject* AnimalBehavior::MeshObjectTransform() const {
    const engine::ClipPlayer* anim = Anim();
    return anim ? &anim->Object() : nullptr;
}

SceneObject* AnimalBehavior::FindBone(const std::string& name) const {
    return KUtility::FindObjectByName(&Object(), name, false);
}

// Falls back to the animal itself, so callers can use the result without a null check.
SceneObject* AnimalBehavior::Bip001Transform() const {
    SceneObject* bone = FindBone(_bodyPartBip001);
    return bone ? bone : &Object();
}

bool AnimalBehavior::WillBeRendered() const {
    return !_mainRenderer || _mainRenderer->IsSeen();
}

CharacterBehavior::BodyPart AnimalBehavior::GetRandomBodyPart() {
    // Relies on the enum running from Head to Back without gaps. Auto must stay outside that
    // range, or GetBodyPartTransform could call itself again and again.
    return static_cast<BodyPart>(
        engine::Random::Range(static_cast<int>(BodyPart::Head), static_cast<int>(BodyPart::Back) + 1));
}

// Finds the bone for a part, falling back to the animal itself unless allowNull is set. For arms
// and legs, nearPos selects the nearer side; a zero vector means no preference and the side is
// drawn at random.
SceneObject* AnimalBehavior::GetBodyPartTransform(BodyPart part, bool allowNull, const Vec3& nearPos) {
    const auto ofTwo = [&](const std::string& leftName, const std::string& rightName) {
        SceneObject *left = FindBone(leftName), *right = FindBone(rightName);
        // With one side missing the other is taken; with both missing the result is null.
        if (!left || !right)
            return left ? left : right;
        // The left must be strictly nearer to win: distances of 1 and 2 give the left, equal ones
        // the right.
        const bool isLeft = nearPos == Vec3(0) ? engine::Random::Range(0, 2) == 0
                                               : glm::distance(left->Place().Position(), nearPos) <
                                                     glm::distance(right->Place().Position(), nearPos);
        return isLeft ? left : right;
    };
    const auto find = [&]() -> SceneObject* {
        switch (part) {
            case BodyPart::Auto:
                // Asks with allowNull off, so Auto yields the animal itself for a missing bone
                // even if the caller allows null.
                return GetBodyPartTransform(GetRandomBodyPart(), false, nearPos);
            case BodyPart::Head:
                return FindBone(_bodyPartHead);
            case BodyPart::Body:
                return FindBone(_bodyPartBody);
            case BodyPart::Arm:
                return ofTwo(_bodyPartArm, _bodyPartArmR);
            case BodyPart::Leg:
                return ofTwo(_bodyPartLeg, _bodyPartLegR);
            case BodyPart::Tail:
                return FindBone(_bodyPartTail);
            case BodyPart::Back:
                return FindBone(_bodyPartBack);
            default:
                return nullptr;
        }
    };
    SceneObject* found = find();
    return found || allowNull ? found : &Object();
}

// Created on first use. OnLateFrame tests the field instead of calling this, so an animal that
// nobody asked this of does not get one there. The two signals keep the renderer registration in
// step with what is attached and detached.
BoneMergeable& AnimalBehavior::BoneMergeable() {
    if (!_boneMergeable) {
        SceneObject* mesh = MeshObjectTransform();
        _boneMergeable = std::make_unique<::BoneMergeable>(mesh, mesh ? mesh->FindPath("Bip001") : nullptr);
        _boneMergeable->BoneAttached.Add(*this, &AnimalBehavior::RegisterRenderers);
        _boneMergeable->BoneDetached.Add(*this, &AnimalBehavior::UnregisterRenderers);
    }
    return *_boneMergeable;
}

// --- Its motions

const AnimalFrameworkResource* AnimalBehavior::Framework() const {
    if (!_framework && !AnimalFrameworkResource.empty())
        _framework = engine::Assets::Load<::AnimalFrameworkResource>(AnimalFrameworkResource);
    return _framework.get();
}

void AnimalBehavior::LoadAnimationClips() {
    if (!Anim() || !Framework())
        return;
    // A clip that the player already has under the same name is kept, and the framework's clip is
    // not added.
    for (const AnimalMotions::ClipPtr& clip : Framework()->Clips())
        if (!Anim()->Find(clip->Name))
            Anim()->AddClip(clip);
}

// Looks the state up by name on each call; null when the last motion had no clip.
ClipState* AnimalBehavior::GetCurAnimState() {
    return Anim() && !_curAnimStateName.empty() ? Anim()->Find(_curAnimStateName) : nullptr;
}

// Both Play and CrossFade end up here. Returns the length of the clip, or 0 when there is no clip
// player or no such clip.
float AnimalBehavior::PlayAnimation(std::string_view motionName, float fadeTime, bool loop, float beginTime,
                                    float playbackRate) {
    engine::ClipPlayer* anim = Anim();
    if (!anim)
        return 0;
    // A loop that is already running goes on undisturbed instead of jumping back to beginTime. The
    // new beginTime and playbackRate are ignored in that case, so a caller that needs another
    // speed has to set it on the state.
    if (const ClipState* current = GetCurAnimState();
        current && loop && motionName == _lastMotionName && anim->IsPlaying())
        return current->Length();
    if (fadeTime > 0)
        anim->CrossFade(motionName, fadeTime);
    else
        anim->Play(motionName);
    _lastMotionName = motionName;
    _isSleepMotion = Utils::Extensions::ContainsIgnoreCase(motionName, "Sleep");
    ClipState* state = anim->Find(motionName);
    // The last motion name is kept even if it has no clip, but the current state name is then
    // emptied, so GetCurAnimState does not report the motion before it.
    _curAnimStateName = state ? _lastMotionName : std::string();
    SetCurrentAnimClipName(_curAnimStateName);
    if (!state)
        return 0;
    state->Enabled = true;
    state->Wrap = loop ? WrapMode::Loop : WrapMode::Default;
    // A motion that plays once cannot start beyond its end: 5 s into a clip of 2 s becomes 2. A
    // loop keeps the 5 and wraps.
    state->Time = loop ? beginTime : std::min(beginTime, state->Length());
    state->Speed = playbackRate;
    return state->Length();
}

float AnimalBehavior::Play(std::string_view motionName, bool loop, float beginTime, float playbackRate) {
    return PlayAnimation(motionName, 0, loop, beginTime, playbackRate);
}

// A negative fadeTime asks for the blending data's time. It is looked up before PlayAnimation
// overwrites _lastMotionName, which must still name the motion that is being left.
float AnimalBehavior::CrossFade(std::string_view motionName, float fadeTime, bool loop, float beginTime,
                                float playbackRate) {
    return PlayAnimation(motionName, fadeTime < 0 ? GetFadeTime(motionName) : fadeTime, loop, beginTime, playbackRate);
}

float AnimalBehavior::GetFadeTime(std::string_view motionName) const {
    return _blending ? _blending->GetFadeTime(motionName, _lastMotionName) : AnimationBlendingInfo::DefaultFadeTime;
}

void AnimalBehavior::PlayToLast(std::string_view motionName) {
    Play(motionName, false, 0, 1);
    if (ClipState* state = GetCurAnimState()) {
        // ClampForever holds the last pose instead of ending the motion, and sampling applies that
        // pose at once rather than with the next animation update.
        state->Wrap = WrapMode::ClampForever;
        state->SetNormalizedTime(1);
        Anim()->Sample();
    }
}

void AnimalBehavior::PlayAndFitLocation(std::string_view motionName, bool loop, float beginTime, float playbackRate) {
    if (loop && GetCurAnimState() && motionName == _lastMotionName)
        return;
    // Shifts the animal so that its bone stays in place on the ground although the new motion
    // poses it elsewhere. If the bone was at x 3 and the new pose puts it at 2, the animal moves
    // by 1 and the bone is back at 3. Sampling before the second measurement is essential, since
    // the bone would otherwise still have its old pose.
    const Vec3 before = Bip001Transform()->Place().Position();
    Play(motionName, loop, beginTime, playbackRate);
    if (Anim())
        Anim()->Sample();
    SetCurrentPosition(CurrentPosition() + Maths::Make2D(before - Bip001Transform()->Place().Position()));
}

void AnimalBehavior::PlayAnimationMovement(const Messages::Movement& movement) {
    if (!Anim() || movement.MotionName.empty())
        return;
    using enum NetworkEnums::MotionOption;
    const int option = movement.MotionOption;
    const double begin = movement.Path.empty() ? 0 : movement.Path.front().Time;
    // Joins a motion that has already begun at the point it has reached: a path that started at
    // 100 s, seen at server time 100.4, starts 0.4 s into the clip. A start that lies in the
    // future gives 0.
    const float passed = std::max(0.0f, static_cast<float>(GetMoveServerTime() - begin));
    CrossFade(movement.MotionName, -1, option & LOOPING, passed, movement.PlaybackRate);
    // Set here as well because PlayAnimation leaves the speed alone when the same loop is already
    // running. Reverse plays at -1 whatever the message's rate.
    if (ClipState* state = GetCurAnimState())
        state->Speed = option & REVERSE ? -1 : movement.PlaybackRate;
    RootMotionMovable().SetInPlaceMotionMode(option & IN_PLACE_MOTION);
    RootMotionMovable().SetLocalRootMotionYawMode(option & USE_LOCAL_ROOT_YAW);
}

// For scenes without a server.
void AnimalBehavior::TryPlayDefaultMotion() {
    if (Connections::Frontend().Connected() || _motionName.empty() || !_playAnimationOnStart)
        return;
    constexpr float FramesPerSecond = 30, LongestDelay = 2;
    // A frame of 0 or more freezes the animal in that pose: frame 45 is 1.5 s into the clip, at
    // speed 0. Sampling shows it at once.
    if (_pauseAtFrame >= 0) {
        Play(_motionName, true, static_cast<float>(_pauseAtFrame) / FramesPerSecond, 0);
        if (Anim())
            Anim()->Sample();
        return;
    }
    // A negative delay means a random one of up to two seconds, which keeps animals with the same
    // motion from moving in step.
    KUtility::DelayedCall(
        *this, [this] { Play(_motionName, true, 0, 1); },
        _animationStartDelay < 0 ? engine::Random::Range(0.0f, LongestDelay) : _animationStartDelay);
}

WrapMode AnimalBehavior::GetWrapMode(std::string_view motionName) {
    const ClipState* state = Anim() ? Anim()->Find(motionName) : nullptr;
    // Reads the clip's own mode and not the state's, which PlayAnimation overwrites with what its
    // caller asked for.
    return state ? state->Clip->Wrap : WrapMode::Default;
}

void AnimalBehavior::SetServerSideRootMotionEnable(bool enabled) {
    RootMotionMovable().SetServerSideRootMotionEnable(enabled);
}

void AnimalBehavior::ResetRootMotionOffset() {
    if (SceneObject* mesh = MeshObjectTransform())
        RootMotionMovable().ResetRootMotionOffset(*mesh);
}

bool AnimalBehavior::IsAnimPlaying() const {
    return Anim() && Anim()->IsPlaying();
}

// Empty when nothing current is enabled. The time of a state can run past the clip's length, so it
// is folded back into one round: 5 s in a clip of 2 s gives 1. Rounding down also suits reverse
// play, where -0.5 gives 1.5. A length of 0 is caught before the division.
AnimationClipInfo AnimalBehavior::GetCurrentAnimationClipInfo() {
    const ClipState* state = GetCurAnimState();
    if (!state || !state->Enabled)
        return {};
    const float length = state->Length();
    return {.Name = CurrentAnimKeyName(),
            .AnimTime = length > 0 ? state->Time - std::floor(state->Time / length) * length : 0,
            .Length = length,
            .IsLoop = state->Wrap == WrapMode::Loop,
            .PlaybackRate = state->Speed};
}
