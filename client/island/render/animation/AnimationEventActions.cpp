// What the commands of animation events do.

#include <algorithm>
#include <cmath>

#include <glm/gtc/quaternion.hpp>

#include "assets/AssetBundleManager.h"
#include "core/Maths.h"
#include "core/Vibration.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/documents/Document.h"
#include "engine/objects/Calls.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "render/CameraController.h"
#include "render/CameraShaker.h"
#include "render/MainCamera.h"
#include "render/animation/AnimationEventController.h"
#include "render/animation/AnimationEventInfo.h"
#include "render/animation/PlaneTrail.h"
#include "render/effects/IntegratedEffect.h"
#include "render/effects/LandingEffectManager.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundEventMaterialSwitch.h"
#include "sound/SoundManager.h"
#include "world/Viewer.h"

using engine::Quat;
using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using Info = AnimationEventInfo;

namespace {
// Stands for "no bone" just as an empty name does in FindTargetBone. EmitParticle tests only for
// the empty name, so there the two differ: with this word the particle gets this object as its
// bone and EmitPosition counts, with an empty name it appears at the character's position and
// EmitPosition is ignored.
constexpr std::string_view NoBoneName = "_None_";
}

// Reached only through EmitSingleAnimEvent, which has already dealt with IsOnce. Commands that may
// finish in a later callback take the shared pointer, so that the event outlives a reload of its
// table; the others need it only during the call. Of all commands, only trails use timePassed.
void AnimationEventController::Perform(const Event& event, float timePassed) {
    const Info& info = *event;
    switch (info.Command) {
        case AnimEventCmd::LegacyParticle:
            return EmitParticle(info, info.Path);
        case AnimEventCmd::NewParticle:
            return EmitParticleNew(info, info.Path);
        case AnimEventCmd::Sound:
            return EmitSound(info);
        case AnimEventCmd::SoundEvent:
            return EmitSoundEvent(info);
        case AnimEventCmd::SoundEventString:
            return SoundManager::PlayEvent(info.Path);
        case AnimEventCmd::Vibrate:
            return EmitVibrate(info);
        case AnimEventCmd::CustomCmd:
            return EmitCustomCmd(info);
        case AnimEventCmd::TrailOn:
            return TurnOnTrail(event, timePassed);
        case AnimEventCmd::TrailOff:
            return TurnOffTrail(info.Path);
        case AnimEventCmd::WeaponVisible:
            return _targetPlayable->ReEquipCurrentWeapon();
        case AnimEventCmd::WeaponInvisible:
            return _targetPlayable->ChangeEquipmentForMotion({});
        case AnimEventCmd::ChangeEquip:
            return _targetPlayable->ChangeEquipmentForMotion(info.Path);
        case AnimEventCmd::SceneTimeScale:
            // Runs on over later frames, so the scale has usually not reached Ratio when Perform
            // returns.
            _timeScale.Start(*this, CoModifyPlaybackRatio(info.Ratio, info.Duration));
            return;
        case AnimEventCmd::CameraShake:
            return CameraShake(info);
        case AnimEventCmd::CameraZoom:
            return CameraZoom(info);
        case AnimEventCmd::LocateProp:
            return LocateProp(event);
        case AnimEventCmd::UnlocateProp:
            // Takes away all props of this path, including those whose template has not arrived;
            // their callback then finds no entry and builds nothing.
            return RemoveProps([&](const LocatedPropInfo& prop) { return prop.Path == info.Path; });
        case AnimEventCmd::LandingEffect:
            return EmitLandingEffect(info);
        case AnimEventCmd::IntegratedEffect:
            return EmitIntegratedEffect(event);
    }
}

// Gives this controller's own object when no bone is named or none of that name exists, so callers
// need no null check.
SceneObject& AnimationEventController::FindTargetBone(const std::string& boneName) const {
    SceneObject* bone =
        boneName.empty() || boneName == NoBoneName ? nullptr : _targetPlayable->GetGameObject().FindBelow(boneName);
    return bone ? *bone : Object();
}

// EmitRotation stands on the left of the product and thus turns the result about the world's axes,
// after the basis. BuildProp multiplies the other way round, so the same angles mean something
// else for a prop.
Quat AnimationEventController::GetEmitRotation(const Info& event, bool followTarget, const SceneObject* bone) const {
    // The identity, w first. It stays when the basis is Default, and also when the wanted bone or
    // the main camera is missing.
    Quat base(1, 0, 0, 0);
    // With followTarget set, FaceWithCharacter matches no branch and the basis stays the identity.
    if (event.RotationBasis == Info::Rotation::FaceWithCharacter && !followTarget)
        base = Place().Rotation();
    else if (event.RotationBasis == Info::Rotation::FaceToBoneLocal && bone)
        base = bone->Place().Rotation();
    else if (event.RotationBasis == Info::Rotation::FaceToCamera && MainCamera::HasInstance())
        base = engine::FromEulerAngles(MainCamera::Instance()->Place().EulerAngles() + Vec3(180, 180, 0));
    return engine::FromEulerAngles(event.EmitRotation) * base;
}

// Without a viewer the distance is 0, which callers take as "right here": vibrations are not cut
// off and shakes keep their full strength.
float AnimationEventController::DistanceToLocalPlayer() const {
    const Viewer* viewer = Viewer::Current();
    return viewer ? glm::distance(viewer->CurrentPosition(), _targetPlayable->GetCurrentPosition()) : 0;
}

// Also serves EmitLandingEffect, which is why the path is passed apart from the event.
void AnimationEventController::EmitParticle(const Info& event, const std::string& path) {
    if (event.IsLocalPlayerOnly && !_targetPlayable->IsLocalPlayer())
        return;
    SceneObject* bone = event.BoneName.empty() ? nullptr : &FindTargetBone(event.BoneName);
    Vec3 position = _targetPlayable->GetCurrentPosition();
    if (bone) {
        // Chooses whose axes EmitPosition is measured in; the starting point is the bone either
        // way.
        const engine::Transform& basis = event.PositionBasis == Info::Position::ToBoneLocal ? bone->Place() : Place();
        // ToWorld less the basis position leaves only the offset, turned into the world. With a
        // basis at (10, 0, 0) turned 90 degrees about y and an offset of (0, 0, 1), ToWorld gives
        // (11, 0, 0) and the difference is (1, 0, 0); a bone at (10, 1.5, 0) then puts the
        // particle at (11, 1.5, 0).
        position = bone->Place().Position() + basis.ToWorld(event.EmitPosition) - basis.Position();
    }
    // A negative scale counts as 0. Without a named bone the particle has no parent, even if the
    // event asks to follow.
    const int id = ParticleManager::Emit(path, {.Position = position,
                                                .Rotation = GetEmitRotation(event, event.IsFollowingTarget, bone),
                                                .Scale = Vec3(std::max(event.EmitUniformScale, 0.0f)),
                                                .FollowingParent = event.IsFollowingTarget ? bone : nullptr,
                                                .ComeForwardToCamera = event.PositionBasis == Info::Position::ToCamera,
                                                .GroundDecal = event.PositionBasis == Info::Position::ToGround});
    KeepParticle(id, event.RemoveEnded);
}

// Does the same work as EmitParticle for events that have an EmissionType; PositionBasis and
// IsFollowingTarget are not looked at here. EmitIntegratedEffect calls it too, with the path of
// the chosen set.
void AnimationEventController::EmitParticleNew(const Info& event, const std::string& path) {
    if (event.IsLocalPlayerOnly && !_targetPlayable->IsLocalPlayer())
        return;
    SceneObject& bone = FindTargetBone(event.BoneName);
    // Attach and ChasePosition keep these raw values of the event; the other two types replace
    // both position and rotation with values in the world.
    ParticleManager::ParticleEmitParam param{.Position = event.EmitPosition,
                                             .Rotation = engine::FromEulerAngles(event.EmitRotation),
                                             .Scale = Vec3(std::max(event.EmitUniformScale, 0.0f))};
    switch (event.EmissionType) {
        case Info::Emission::Default:
        case Info::Emission::PulledTowardCamera:
            // The offset turns with this object and not with the bone, so a swinging bone moves
            // the particle's starting point without tilting the offset.
            param.Position = bone.Place().Position() + Place().Rotation() * event.EmitPosition;
            if (event.AdjustHeightToGround)
                param.Position.y = ParticleManager::GroundHeight;
            // Passing false lets FaceWithCharacter take effect, since these particles get no
            // parent.
            param.Rotation = GetEmitRotation(event, false, &bone);
            param.ComeForwardToCamera = event.EmissionType == Info::Emission::PulledTowardCamera;
            break;
        case Info::Emission::Attach:
            // The bone is the parent, so EmitPosition stays an offset in local space and must not
            // be converted to the world first.
            param.FollowingParent = &bone;
            param.UseLocalPosition = true;
            break;
        case Info::Emission::ChasePosition:
            // Here the parent is this object and the bone is merely the target to chase, the
            // reverse of what one might expect after Attach.
            param.FollowingParent = &Object();
            param.GroundDecal = event.AdjustHeightToGround;
            param.ChasingTarget = &bone;
            break;
    }
    KeepParticle(ParticleManager::Emit(path, param), event.RemoveEnded);
}

void AnimationEventController::EmitSound(const Info& event) {
    const auto position =
        event.Use2dSound ? SoundPosition::Empty : SoundPosition::Fix(_targetPlayable->GetCurrentPosition());
    KeepSound(SoundManager::PlayEvent(event.Path, position), event.RemoveEnded);
}

void AnimationEventController::EmitSoundEvent(const Info& event) {
    // Built at the first call and then shared by all controllers.
    static const SoundEventMaterialSwitch ground;
    if (event.IsLocalPlayerOnly && !_targetPlayable->IsLocalPlayer())
        return;
    // Stays as constructed when the event asks for no switch, and for footsteps while the
    // surroundings are unknown; the sound is played all the same.
    SoundSwitch soundSwitch;
    const auto* surroundings = _targetPlayable->GetSurroundings();
    if (event.SoundSwitch == Info::AnimSoundEventSwitch::VoiceType)
        soundSwitch = _targetPlayable->GetVoiceTypeSwitch();
    else if (event.SoundSwitch == Info::AnimSoundEventSwitch::Footstep && surroundings)
        soundSwitch = ground.Get(surroundings->Biome, surroundings->WaterDepth);
    // Chase hands over the object itself, while Fix takes the position of this moment.
    const auto position = event.IsSoundChaseTarget ? SoundPosition::Chase(&_targetPlayable->GetGameObject())
                                                   : SoundPosition::Fix(_targetPlayable->GetCurrentPosition());
    KeepSound(SoundManager::PlayEvent(event.Path, position, soundSwitch), event.RemoveEnded);
}

void AnimationEventController::EmitVibrate(const Info& event) {
    const bool isLocal = _targetPlayable->IsLocalPlayer();
    // The local player's own events always vibrate. For others a range of 0 or less means no
    // limit; with a range of 10, a character 9.9 away is felt and one exactly 10 away is not.
    if (!isLocal &&
        (event.IsLocalPlayerOnly || (event.VibrationRange > 0 && DistanceToLocalPlayer() >= event.VibrationRange)))
        return;
    Vibration::Vibrate(static_cast<Vibration::Id>(event.VibrationId));
}

void AnimationEventController::EmitCustomCmd(const Info& event) {
    if (!event.Path.empty())
        engine::Send(_targetPlayable->GetGameObject(), event.Path, {std::string_view(event.CustomCmdParams)});
}

void AnimationEventController::EmitLandingEffect(const Info& event) {
    const auto* surroundings = _targetPlayable->GetSurroundings();
    // Null when the surroundings or the manager are missing, or when the manager returns no set;
    // then there is neither particle nor sound.
    const auto* set =
        surroundings && LandingEffectManager::HasInstance()
            ? LandingEffectManager::Instance()->GetEffectSet(
                  surroundings->Biome, static_cast<LandingEffectManager::ParticleSize>(event.LandingEffectSize))
            : nullptr;
    if (!set)
        return;
    // Larger ones lie on the ground, the largest come towards the camera.
    Info placed = event;
    // The size number is used directly as a Position, so the two enums must keep matching values:
    // reordering either one changes where landing effects are placed. The change goes into a copy
    // because the event belongs to a table that others share.
    placed.PositionBasis = static_cast<Info::Position>(event.LandingEffectSize);
    // Bone, offset, scale and RemoveEnded still come from the event; the set supplies only the
    // path.
    EmitParticle(placed, set->Particle.Path);
    SoundManager::PlayEvent(set->Sound, SoundPosition::Fix(_targetPlayable->GetCurrentPosition()));
}

void AnimationEventController::EmitIntegratedEffect(const Event& event) {
    const auto* surroundings = _targetPlayable->GetSurroundings();
    // EmitParticleNew makes the local player check again, but the sound in the callback has none
    // of its own, so it has to be made before the request.
    if (!surroundings || (event->IsLocalPlayerOnly && !_targetPlayable->IsLocalPlayer()))
        return;
    // The answer may come after this object is gone, hence the Ref that is tested first, and after
    // a reload, hence the copy of the shared pointer. Biome and water depth are those of the
    // request, while the sound is placed where the character is when the answer comes.
    IntegratedEffect::RequestProperEffectSet(
        event->Path, surroundings->Biome, surroundings->WaterDepth,
        [self = engine::Ref(this), event](const EffectData::EffectSet& set) {
            if (!self)
                return;
            self->EmitParticleNew(*event, set.Particle.Path);
            SoundManager::PlayEvent(set.Sound, SoundPosition::Fix(self->_targetPlayable->GetCurrentPosition()));
        });
}

// Keeps one trail for each path. If it is still there, it is switched on again and keeps its old
// parent, whatever bone the event names.
void AnimationEventController::TurnOnTrail(const Event& event, float timePassed) {
    if (event->Path.empty() || event->BoneName.empty())
        return;
    SceneObject& bone = FindTargetBone(event->BoneName);
    // A reference into the map, so that the new id written below is the one TurnOffTrail will
    // find.
    int& id = _activeTrails[event->Path];
    ParticleManager& particles = *ParticleManager::Instance();
    // One that was attached to a weapon goes with it.
    if (!particles.IsShownOrExpected(id)) {
        const engine::Transform& basis = event->PositionBasis == Info::Position::ToBoneLocal ? bone.Place() : Place();
        id = ParticleManager::Emit(event->Path, {.Position = basis.ToWorld(event->EmitPosition) - basis.Position(),
                                                 .Rotation = engine::FromEulerAngles(event->EmitRotation),
                                                 .FollowingParent = &bone,
                                                 .UseLocalPosition = true,
                                                 .Reusable = false});
    }
    // Needed for a reused trail as well, because TurnOffTrail has cleared its Emit and
    // TrailEmitted sets it again. The timePassed captured here is that of the event and does not
    // grow while the object is awaited.
    particles.RegisterAction(id, [self = engine::Ref(this), event, timePassed](SceneObject& trail) {
        if (self)
            self->TrailEmitted(event, trail, timePassed);
    });
}

// Finishes what TurnOnTrail began, once the particle's object exists. Effects without a
// PlaneTrail, and events that name no tip at all, are left as they were built.
void AnimationEventController::TrailEmitted(const Event& event, SceneObject& object, float timePassed) {
    auto* trail = object.GetInChildren<PlaneTrail>();
    if (!trail || (!event->TrailTipOverrideRequired && event->TrailTipBoneName.empty()))
        return;
    // The weapon's tip has precedence; a tip bone that is named but not found ends up as this
    // object.
    SceneObject* tip =
        event->TrailTipOverrideRequired ? _targetPlayable->GetWeaponTip() : Object().FindBelow(event->TrailTipBoneName);
    trail->TipTransform = tip ? tip : &Object();
    trail->Option = static_cast<PlaneTrail::FixOption>(event->TrailFixOption);
    trail->Emit = true;
    if (trail->Option != PlaneTrail::FixOption::Baked)
        return;
    // A baked trail without points is drawn as an ordinary one with option None. One that has
    // points but whose character has no root motion is not drawn at all, so Emit is taken back.
    if (!event->BakedTrail || event->BakedTrail->BasePoints.empty())
        trail->Option = PlaneTrail::FixOption::None;
    else if (_targetPlayable->GetRootMotion())
        trail->SetBaked(event->BakedTrail, *_targetPlayable, event->TrailPushBase, timePassed);
    else
        trail->Emit = false;
}

// An empty path means all trails. Only Emit is cleared: the particle and its id in the map remain,
// which lets a later TurnOnTrail use them again.
void AnimationEventController::TurnOffTrail(const std::string& path) {
    for (const auto& [trailPath, id] : _activeTrails)
        if (path.empty() || path == trailPath)
            ParticleManager::Instance()->RegisterAction(id, [](SceneObject& object) {
                if (auto* trail = object.GetInChildren<PlaneTrail>())
                    trail->Emit = false;
            });
}

void AnimationEventController::CameraShake(const Info& event) {
    if ((event.IsLocalPlayerOnly && !_targetPlayable->IsLocalPlayer()) || !CameraShaker::HasInstance())
        return;
    engine::Vec2 amplitude = event.ShakeAmplitude;
    const float distance = DistanceToLocalPlayer();
    // Falls off in a straight line between the two distances: with 5 and 25, a shake 10 away has
    // (10 - 5) / 20 = 0.25 taken off and keeps 0.75 of its amplitude. Nearer than the minimum it
    // is full, beyond the maximum it is 0. Equal distances skip this, as they would divide by
    // zero.
    if (distance > 0 && event.ShakeMaxDist != event.ShakeMinDist)
        amplitude *=
            1 - std::clamp((distance - event.ShakeMinDist) / (event.ShakeMaxDist - event.ShakeMinDist), 0.0f, 1.0f);
    CameraShaker::Instance()->Shake(amplitude.x, amplitude.y, event.ShakeInterval);
}

void AnimationEventController::CameraZoom(const Info& event) {
    if ((event.IsLocalPlayerOnly && !_targetPlayable->IsLocalPlayer()) || !CameraController::HasInstance())
        return;
    using CameraEffects::Ease;
    // The camera gets the root of Ratio, so 4 becomes 2 and 0.25 becomes 0.5; a negative Ratio
    // would give no number. The last step leads back to 1, so no second event is needed to end the
    // zoom.
    CameraController::Instance()
        ->ZoomRatio(std::sqrt(event.Ratio), event.FadeIn, Ease::CircIn)
        .Delay(event.Duration)
        .ZoomRatio(1, event.FadeOut, Ease::CircOut);
}

engine::Routine AnimationEventController::CoModifyPlaybackRatio(float destRatio, float duration) {
    // Measured in real time, because game time would slow down with the very scale that is changed
    // here.
    const double begin = engine::RealTime();
    const float from = Time::Scale;
    // Set before the first step, so that OnDisable restores the scale even if the change is cut
    // off halfway.
    _hasChangedTime = true;
    for (;;) {
        // The lower bound keeps a duration of 0 from dividing by zero; the change is then done
        // almost at once.
        const auto share = static_cast<float>((engine::RealTime() - begin) / std::max(duration, 1e-4f));
        if (share >= 1)
            break;
        // Fast at first and slow at the end: from 1 to 0.2, half the duration gives 0.5 * 1.5 =
        // 0.75 of the way, a scale of 0.4. At a share of 1 the factor is 1, so the final
        // assignment makes no jump.
        Time::Scale = from + (destRatio - from) * share * (2 - share);
        co_await engine::NextFrame();
    }
    Time::Scale = destRatio;
    // Back at 1 there is nothing left to restore; any other scale remains a debt that OnDisable
    // settles.
    _hasChangedTime = destRatio != 1;
}

// A prop stands in the world, where the bone is at the moment when its template is there.
void AnimationEventController::LocateProp(const Event& event) {
    // Ids only count up, so two props of the same path can be told apart.
    const int id = ++_lastPropId;
    // The entry must be there before the request, since the callback looks it up and could come at
    // once.
    _attachedProps.push_back({id, event->Path, {}, event->UseAutoUnLocateProp});
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, event->Path, [this, event, id](const std::shared_ptr<engine::Document>& prefab) {
            // The entry then stays without an object until RemoveProps takes it.
            if (!prefab)
                return;
            // Searched by id, as the vector may have grown, shrunk or moved since the request.
            const auto expected = std::ranges::find(_attachedProps, id, &LocatedPropInfo::Id);
            if (expected != _attachedProps.end())  // nobody has taken it away meanwhile
                expected->PropObject = &BuildProp(*event, *prefab);
        });
}

SceneObject& AnimationEventController::BuildProp(const Info& event, const engine::Document& prefab) const {
    SceneObject& object = _targetPlayable->GetGameObject();
    // Brings the bones to the pose of the current time before one of them is read; otherwise the
    // prop would be placed by an older pose.
    if (auto* player = object.GetInChildren<engine::ClipPlayer>())
        player->Sample();
    const SceneObject* bone = event.BoneName.empty() ? nullptr : object.FindBelow(event.BoneName);
    const engine::Transform& parent = (bone ? *bone : object).Place();

    SceneObject& prop = prefab.Build();
    // If the prop has a bone of the same name, that bone is laid on the character's, not the
    // prop's root.
    const SceneObject* pivot = event.BoneName.empty() ? nullptr : prop.FindBelow(event.BoneName);
    // Undoing the pivot's own placement gives the place for the root: with no rotation, a pivot 1
    // above the root and a bone at height 3 put the root at height 2.
    const auto place =
        Utils::Maths::DecomposeMatrix(pivot ? parent.World() * glm::inverse(pivot->Place().World()) : parent.World());
    // EmitRotation turns the prop about its own axes, while the offset below is turned by the
    // place alone. The scale from the matrix is not used.
    prop.Place().SetRotation(place.Rotation * engine::FromEulerAngles(event.EmitRotation));
    prop.Place().SetPosition(place.Position + place.Rotation * event.EmitPosition);
    return prop;
}

void AnimationEventController::RemoveProps(const std::function<bool(const LocatedPropInfo&)>& isMeant) {
    std::erase_if(_attachedProps, [&](const LocatedPropInfo& prop) {
        const bool isGone = isMeant(prop);
        // A prop still waiting for its template has no object to destroy; dropping its entry is
        // enough to call it off.
        if (isGone && prop.PropObject)
            engine::Destroy(*prop.PropObject);
        return isGone;
    });
}
