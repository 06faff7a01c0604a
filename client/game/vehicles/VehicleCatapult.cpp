/*
 * Plays a catapult's mount, dismount and attack motions and launches its projectile at times set
 * by the server. An attack message starts one coroutine that turns the body, draws, shoots and
 * returns to the idle motion, converting each server timestamp into remaining seconds just before
 * it is used. Mounting and dismounting run a separate motion coroutine, and for the local player
 * also toggle the aiming signal and the range view. The magazine model loads asynchronously, and
 * the ammunition display has no effect until it is there.
 */
#include "vehicles/VehicleCatapult.h"

#include <algorithm>

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "assets/AssetBundleManager.h"
#include "buildings/Artifact.h"
#include "core/Maths.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "messages/entities/PlayerDisplay.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/fights/ProjectileController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/Driver.h"
#include "render/animation/AnimatingProp.h"
#include "sound/SoundManager.h"
#include "vehicles/Catapult.h"
#include "vehicles/CatapultRangeView.h"

using engine::Quat;
using engine::Routine;
using engine::SceneObject;
using engine::Vec3;
using Utils::Maths::Make2D;

REFLECT_COMPONENT(VehicleCatapult, VehicleProp,
                  FIELDS(_transitionToUnmount, _transitionToMount, _standUnmountedMotion, _standMountedMotion,
                         _turnMotion, _prepareAttackMotion, _attackMotion, _attachmentProjectile, _attachmentMagazine,
                         _bodyTransform, _yawBias, _rideMotionSetName, _magazinePrefabPath,
                         _thresholdNumProfectileFullModel),
                  CALLS())

namespace {
// Measured anew at each call, so a delay in one step shortens the next wait instead of adding up.
// The turn and the projectile speed in CoAttack both allow for results of zero or less.
float Until(double serverTime) {
    return Connections::Frontend().SecondsUntil(serverTime);
}

Quat AboutY(float degrees) {
    return glm::angleAxis(glm::radians(degrees), Vec3(0, 1, 0));
}
}

engine::Signal<bool> VehicleCatapult::AimingChanged;

VehicleCatapult::VehicleCatapult() = default;
VehicleCatapult::~VehicleCatapult() = default;

AnimatingProp* VehicleCatapult::Prop() const {
    return Object().GetInChildren<AnimatingProp>();
}

// Created at the first shot, so a catapult that never fires has no controller. Shots start from
// the attachment if one is set, otherwise from this object.
ProjectileController& VehicleCatapult::Projectiles() {
    if (!_projectileController) {
        _projectileController =
            std::make_unique<ProjectileController>(_attachmentProjectile ? *_attachmentProjectile : Object());
        _projectileController->SetWeaponData({.Projectile = "Catapult"});
    }
    return *_projectileController;
}

std::string VehicleCatapult::Name() const {
    const Artifact* building = GetArtifact();
    return building ? building->LocalizedName() : std::string();
}

// The vector from the local player to the building's centre, so that adding it to the player's
// position gives the centre. Zero when either is absent.
Vec3 VehicleCatapult::CameraPanOffset() const {
    const Artifact* building = GetArtifact();
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return building && player ? building->Center() - player->CurrentPosition() : Vec3(0);
}

void VehicleCatapult::OnFirstFrame() {
    if (AnimatingProp* prop = Prop())
        prop->Play(_standUnmountedMotion, true, 0, 1);
    // The model may arrive after the ammunition count is known. UpdateRemainedProjectiles returns
    // early without a magazine, so the callback calls it again once the magazine is built.
    AssetBundleManager::RequestAsset<engine::Document>(*this, _magazinePrefabPath,
                                                       [this](const std::shared_ptr<engine::Document>& model) {
                                                           if (!model || !_attachmentMagazine)
                                                               return;
                                                           SceneObject& magazine = model->Build(_attachmentMagazine);
                                                           _magazine = magazine.Get<CatapultMagazine>();
                                                           UpdateRemainedProjectiles();
                                                       });
}

void VehicleCatapult::OnFrame() {
    // Tests the pointer directly, because calling Projectiles() here would create the controller
    // in the first frame.
    if (_projectileController)
        _projectileController->UpdateProjectiles();
}

// --- Who sits in it

void VehicleCatapult::ShowWave(bool show) {
    if (CatapultRangeView::HasInstance())
        CatapultRangeView::Instance()->ShowWave(show);
}

// The strings are taken by value because the coroutine outlives the call that starts it;
// references could dangle after the first wait.
Routine VehicleCatapult::CoChangeMotion(std::string transition, std::string after) {
    AnimatingProp* prop = Prop();
    if (!prop)
        co_return;
    // Play returns the length of the transition, so the looping motion begins when the transition
    // has run out.
    co_await engine::Seconds(prop->Play(transition, false, 0, 1));
    prop->Play(after, true, 0, 1);
}

void VehicleCatapult::AttachDriver(::Driver& driver, SceneObject* saddle) {
    VehicleProp::AttachDriver(driver, saddle);
    _motion.Start(*this, CoChangeMotion(_transitionToMount, _standMountedMotion));
    // Every driver makes the catapult move, but the ride motions, the aiming signal and the range
    // view concern only the player on this device.
    if (!driver.IsLocalPlayer())
        return;
    if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
        motions->UpdateRideMotionSet(_rideMotionSetName);
    AimingChanged(true);
    const Artifact* building = GetArtifact();
    if (building && building->ArtifactState.Catapult)
        CatapultRangeView::Instance()->Show(building->Center(), building->ArtifactState.Catapult->AtkRangeMin,
                                            building->ArtifactState.Catapult->AtkRangeMax);
    ShowWave(true);
}

void VehicleCatapult::DetachDriver(::Driver& driver) {
    VehicleProp::DetachDriver(driver);
    // The dismount motion needs a coroutine on this object, so it is started only while the object
    // is active. The cleanup for the local player below runs either way.
    if (IsActive())
        _motion.Start(*this, CoChangeMotion(_transitionToUnmount, _standUnmountedMotion));
    if (!driver.IsLocalPlayer())
        return;
    AimingChanged(false);
    if (CatapultRangeView::HasInstance())
        CatapultRangeView::Instance()->Hide();
}

// --- A shot

float VehicleCatapult::Yaw(float yaw) const {
    // The bias makes up for the angle between the model's own front and yaw zero. With the default
    // of 90, a yaw of 30 becomes 120.
    return Utils::Maths::NormalizeAngDeg(_yawBias + yaw);
}

void VehicleCatapult::TurnToYaw(float yaw) {
    if (_bodyTransform)
        _bodyTransform->Place().SetLocalRotation(AboutY(Yaw(yaw)));
}

void VehicleCatapult::FireProjectile(const Messages::VehicleProjectileFired& message) {
    _lastAttackCoroutine.Start(*this, CoAttack(message));
}

// The message is copied into the coroutine, since its timestamps are still read after several
// waits, when the caller's reference may be gone.
Routine VehicleCatapult::CoAttack(Messages::VehicleProjectileFired message) {
    const Artifact* building = GetArtifact();
    if (!building || !_bodyTransform)
        co_return;
    AnimatingProp* prop = Prop();
    const Vec3 centre = building->Center(), target = message.TargetPosition.ToClientPosition();
    ShowWave(false);
    const std::uint32_t sound = SoundManager::PlayEvent("sfx_catapult_revolve_start", SoundPosition::Fix(centre));
    if (prop)
        prop->Play(_turnMotion, true, 0, 1);

    // Both ends of the turn are fixed before the loop, so each frame interpolates from the same
    // start and not from the rotation of the previous frame.
    const Quat from = _bodyTransform->Place().LocalRotation();
    const Quat to = AboutY(Yaw(Utils::Maths::CalcYawWithTarget(target, centre)));
    const float turning = Until(message.PrepareAnimAt);
    // Progress comes from the time left, not from counted frames: with 2 seconds in total and 0.5
    // left, the factor is 1 - 0.25 = 0.75. The division is reached only when turning is above
    // zero.
    for (float left = turning; left > 0; left = Until(message.PrepareAnimAt)) {
        _bodyTransform->Place().SetLocalRotation(glm::slerp(from, to, std::clamp(1 - left / turning, 0.0f, 1.0f)));
        co_await engine::NextFrame();
    }
    // The loop ends without drawing the final step, so the exact target rotation is set here.
    if (turning > 0)
        _bodyTransform->Place().SetLocalRotation(to);
    SoundManager::PlayEvent(sound, "sfx_catapult_revolve_end");
    if (!prop)
        co_return;

    prop->Play(_prepareAttackMotion, false, 0, 1);
    co_await engine::Seconds(Until(message.FireAnimAt));
    const float length = prop->Play(_attackMotion, false, 0, 1);
    const float shootDelay = Until(message.ShootAt);
    co_await engine::Seconds(shootDelay);

    // A floor for the flight time, which keeps a late message from dividing by zero or giving a
    // negative speed.
    constexpr float LeastTime = 0.1f;
    const Vec3 muzzle = _attachmentProjectile ? _attachmentProjectile->Place().Position() : centre;
    const float distance = glm::distance(Make2D(muzzle), Make2D(target));
    // The speed is chosen so that the stone arrives at DmgAt: 30 units with 2 seconds left give 15
    // per second. If that time has already passed, the floor gives 300. Distance is measured in
    // the plane, without height.
    Projectiles().ModifyProjectileSpeed(distance / std::max(Until(message.DmgAt), LeastTime));
    Projectiles().OnChargedProjectile(nullptr);
    Projectiles().OnShootProjectile(nullptr, target);
    // The attack motion was started before the wait for the shot, so only its remainder is waited
    // for: a motion of 3 seconds with a shot after 1 leaves 2.
    co_await engine::Seconds(length - shootDelay);
    prop->Play(_standMountedMotion, true, 0, 1);
    ShowWave(true);
}

void VehicleCatapult::UpdateRemainedProjectiles() {
    Artifact* building = GetArtifact();
    if (!building || !building->ArtifactState.Catapult || !_magazine)
        return;
    const int count = building->ArtifactState.Catapult->RemainedProjectilesSize;
    using enum CatapultMagazine::Quantity;
    // With the default threshold of 5, a count of 0 shows None, 1 to 4 show Many, and 5 or more
    // show Full.
    _magazine->UpdateMagazine(count == 0 ? None : count < _thresholdNumProfectileFullModel ? Many : Full);
    // The sound marks an increase over a known count. The first update after the magazine has
    // loaded has nothing to compare with and stays silent.
    if (_numRemainedProjectiles && *_numRemainedProjectiles < count)
        SoundManager::PlayEvent("sfx_catapult_insert", SoundPosition::Fix(building->InteractionPosition()));
    _numRemainedProjectiles = count;
}
