/*
 * Puts a character on a vehicle and takes him off again, and answers questions about speed and
 * camera by asking the vehicle he has. Having a vehicle and riding it are separate states:
 * `_vehicle` may be set while `_isRiding` is false. Mounting is done within one call. A dismount
 * of the local player may have to wait for his motion, so Unmount starts it and FinishUnmount ends
 * it, at once or from a delayed call. RidingStabilizer is switched on by mounting and off by
 * dismounting, and corrects the rider's back late in the frame.
 */
#include "player/riding/Driver.h"

#include "core/KUtility.h"
#include "engine/log/Guarded.h"
#include "engine/objects/ReflectComponent.h"
#include "input/InputSystem.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/RootMotionMovable.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/VehicleBase.h"
#include "render/CameraController.h"
#include "render/bones/BoneLookAtTarget.h"

using engine::SceneObject;
using engine::Vec3;
using Ease = CameraEffects::Ease;

REFLECT_COMPONENT(Driver, engine::Component, FIELDS(), CALLS())
REFLECT_COMPONENT(RidingStabilizer, engine::Component, FIELDS(_cullDistance, _spineBoneName), CALLS())

namespace {
constexpr float CameraTime = 0.3f;  // on the way up and down
constexpr float CameraBackTime = 1;

CameraController* Camera() {
    return CameraController::HasInstance() ? CameraController::Instance() : nullptr;
}
}

CharacterBehavior* Driver::Owner() const {
    return Object().Get<CharacterBehavior>();
}

VehicleBase* Driver::Vehicle() const {
    return _vehicle;
}

bool Driver::IsLocalPlayer() const {
    const auto* player = Object().Get<PlayerBehavior>();
    return player && player->IsLocalPlayer();
}

const std::string& Driver::DriverName() {
    // The name is kept once found. While it is empty each call looks again, so asking too early
    // doesn't fix an empty name.
    if (_driverName.empty())
        if (const auto* player = Object().Get<PlayerBehavior>())
            _driverName = player->PlayerName;
    return _driverName;
}

SceneObject* Driver::SeatedBody() const {
    const CharacterBehavior* owner = Owner();
    return owner ? owner->Bip001Transform() : nullptr;
}

SceneObject* Driver::BodyParent() const {
    const CharacterBehavior* owner = Owner();
    SceneObject* mesh = owner ? owner->MeshObjectTransform() : nullptr;
    return mesh ? mesh : &Object();
}

void Driver::AssignVehicle(VehicleBase* vehicle) {
    // The same vehicle again tells nobody, so listeners of VehicleChanged may take each call as a
    // real change.
    if (_vehicle.Get() == vehicle)
        return;
    _vehicle = vehicle;
    VehicleChanged();
}

void Driver::SetIsRiding(bool isRiding) {
    // The new value is stored before the signal goes out, so listeners that ask IsRiding already
    // get the new answer.
    if (std::exchange(_isRiding, isRiding) != isRiding)
        RidingStateChanged();
}

void Driver::PlayMotionIfLocalPlayer(std::string_view motion) const {
    if (LocalMotionUpdater* motions = IsLocalPlayer() ? PlayerController::MotionUpdater() : nullptr)
        motions->Motion(motion);
}

// Gives him the vehicle without seating him, which is left to Mount. A null target takes the
// vehicle away.
void Driver::SetVehicle(VehicleBase* target, bool playSpawnMotion) {
    AssignVehicle(target);
    if (target) {
        target->SetDriver(this);
        target->SetupSaddle(true, true, IsLocalPlayer());
    }
    if (playSpawnMotion)
        PlayMotionIfLocalPlayer("Ride_Whistle");
}

void Driver::Mount(VehicleBase* target, Callback onFinishMount) {
    CharacterBehavior* owner = Owner();
    // In these cases nothing changes, and `onFinishMount` isn't called either.
    if (!target || _isRiding || !owner)
        return;
    AssignVehicle(target);
    CameraController* camera = IsLocalPlayer() ? Camera() : nullptr;
    if (camera)
        camera->Target(&target->Object(), CameraTime, Ease::Linear);
    if (LocalMotionUpdater* motions = IsLocalPlayer() ? PlayerController::MotionUpdater() : nullptr)
        motions->Mount();
    // Stays on for the whole ride, until FinishUnmount turns it off.
    owner->RootMotionMovable().SetInPlaceMotionMode(true);
    target->AttachDriver(*this, nullptr);
    if (camera)
        camera->Next().Target(nullptr, CameraTime, Ease::Linear);
    const float yaw = target->Place().EulerAngles().y;
    if (IsLocalPlayer() && PlayerController::HasInstance())
        PlayerController::Instance()->TurnToYaw(yaw, true);
    else
        owner->TurnToYaw(yaw, true);
    // Comes after AttachDriver, so that listeners of RidingStateChanged meet a rider who has
    // already been seated.
    SetIsRiding(true);
    ShowOnFoot(false);
    if (auto* stabilizer = Object().Get<RidingStabilizer>(); stabilizer && target->EnableRidingStabilizer()) {
        // With a bone given here, the stabilizer needn't search for one. If this is null,
        // OnLateFrame falls back to looking for `_spineBoneName`.
        stabilizer->SetMountHeadBone(owner->GetBodyPartTransform(Shared::Battle::BodyPart::Back, true, Vec3(0)));
        stabilizer->SetEnabled(true);
    }
    UpdateVehicleMovingMotion(false);
    if (onFinishMount)
        onFinishMount();
}

// On foot he looks around, and shows what he holds and his shadow.
void Driver::ShowOnFoot(bool isOnFoot) {
    if (auto* head = Object().Get<BoneLookAtTarget>()) {
        if (!isOnFoot)
            head->SetLookTarget(nullptr, false);
        head->AutoChangeTarget = isOnFoot;
    }
    if (auto* player = Object().Get<PlayerBehavior>()) {
        player->SetEquipmentVisible(isOnFoot);
        player->SetPlaneShadowEnabled(isOnFoot);
    }
}

void Driver::Unmount(Callback onFinishUnmount, bool immediately) {
    if (!_vehicle || !_isRiding) {
        if (onFinishUnmount)
            onFinishUnmount();
        return;
    }
    // Several callers may wait for the same dismount; FinishUnmount calls them all together.
    if (onFinishUnmount)
        _onFinishUnmount.push_back(std::move(onFinishUnmount));
    // A second request doesn't start the motion again. It has added its callback, and may cut the
    // wait short.
    if (_isWaitForUnmountMotionFinish) {
        if (immediately)
            FinishUnmount();
        return;
    }
    // Remembered apart from `_vehicle`, which SetVehicle can replace during the wait.
    // FinishUnmount must detach the one he actually sat on.
    _leaving = _vehicle;
    // Below zero means that there is no motion to wait for, as with other players. A motion of 1.2
    // seconds gives a wait of 1.1, so "Stand" begins while its last tenth still plays; one of 0.05
    // gives a negative wait and ends the dismount at once.
    float delay = -1;
    if (LocalMotionUpdater* motions = IsLocalPlayer() ? PlayerController::MotionUpdater() : nullptr) {
        constexpr float Fade = 0.1f;
        motions->DisMount();
        delay = motions->GetDisMountMotionLength() - Fade;
        if (CameraController* camera = Camera())
            camera->Target(PlayerBehavior::LocalPlayer->CameraOrigin(), CameraTime, Ease::Linear);
    }
    // Released before the wait, so that it no longer moves along with the rider while he gets off.
    if (_vehicle->IsMovable())
        _vehicle->Object().SetParent(nullptr);
    UpdateVehicleMovingMotion(false);
    if (auto* stabilizer = Object().Get<RidingStabilizer>())
        stabilizer->SetEnabled(false);
    if (immediately || delay <= 0)
        return FinishUnmount();

    _isWaitForUnmountMotionFinish = _hasMoveLock = true;
    InputSystem::Instance().SetMoveLock(true);
    KUtility::DelayedCall(
        *this,
        [this, unmount = ++_unmounts] {
            // The number tells this dismount from later ones. If the first is cut short and he
            // mounts and gets off again before its delay is over, `unmount` is 1 but `_unmounts`
            // is 2, and the old call does nothing. The flag covers a dismount that was cut short
            // with none after it.
            if (_isWaitForUnmountMotionFinish && unmount == _unmounts)
                FinishUnmount();
        },
        delay);
}

void Driver::FinishUnmount() {
    _isWaitForUnmountMotionFinish = false;
    // Only a lock taken by Unmount is released, as a dismount without a wait never set one.
    if (std::exchange(_hasMoveLock, false))
        InputSystem::Instance().SetMoveLock(false);
    if (CameraController* camera = IsLocalPlayer() ? Camera() : nullptr)
        camera->Target(nullptr, CameraBackTime, Ease::Linear);
    if (_leaving)
        _leaving->DetachDriver(*this);
    _leaving = nullptr;
    SetIsRiding(false);
    if (CharacterBehavior* owner = Owner())
        owner->RootMotionMovable().SetInPlaceMotionMode(false);
    PlayMotionIfLocalPlayer("Stand");
    ShowOnFoot(true);
    // Last, so the callbacks find him standing and free to move. The list is emptied first; a
    // callback that mounts and dismounts again fills a new one.
    engine::CallAll(std::exchange(_onFinishUnmount, {}));
}

// When he doesn't ride or is already getting off, the answer is false and the callback is neither
// kept nor called.
bool Driver::ReserveUnmount(Callback onFinishUnmount) {
    return _vehicle && _isRiding && !_isWaitForUnmountMotionFinish &&
           _vehicle->ReserveUnmount(std::move(onFinishUnmount));
}

void Driver::ReturnVehicle(bool playReturnMotion, Callback onReturn) {
    Unmount(
        [this, playReturnMotion, onReturn = std::move(onReturn)] {
            if (playReturnMotion)
                PlayMotionIfLocalPlayer("Ride_SendBack");
            // Runs before the vehicle is given up, so the callback can still ask for it through
            // Vehicle().
            if (onReturn)
                onReturn();
            AssignVehicle(nullptr);
        },
        false);
}

float Driver::MoveSpeed() const {
    return _vehicle ? _vehicle->MoveSpeed() : 0;
}
float Driver::RotateSpeed() const {
    return _vehicle ? _vehicle->RotateSpeed() : 0;
}
bool Driver::IsHovering() const {
    return _isRiding && _vehicle && _vehicle->IsHovering();
}
// From a pet's back, but not out of a balloon.
bool Driver::IsWarpAllowed() const {
    return !_isRiding || (_vehicle && _vehicle->Object().Get<CharacterBehavior>());
}
Vec3 Driver::CameraPanOffset() const {
    // Unlike the speeds, this counts only while he rides, since a pet that merely follows him is
    // also his vehicle.
    return _isRiding && _vehicle ? _vehicle->CameraPanOffset() : Vec3(0);
}
Vec3 Driver::CalcCameraOrigin(const Vec3& origin) const {
    return _isRiding && _vehicle ? origin + Vec3(0, _vehicle->CameraHeight(), 0) + _vehicle->CameraPanOffset() : origin;
}
Vec3 Driver::CalcPosBiasForChunkUpdate() const {
    return _isRiding && _vehicle ? _vehicle->CalcPosBiasForChunkUpdate() : Vec3(0);
}
float Driver::SpinePitchAtRiding() const {
    // The same as the default in VehicleBase, so losing the vehicle doesn't bend his back
    // differently.
    constexpr float Usual = -120;
    return _vehicle ? _vehicle->SpinePitchAtRiding() : Usual;
}
void Driver::UpdateVehicleMovingMotion(bool isMoving) {
    if (_vehicle)
        _vehicle->UpdateMovingMotion(isMoving);
}
float Driver::GetVehicleMotionLength() const {
    return _vehicle ? _vehicle->GetVehicleMotionLength() : -1;
}

void Driver::TransferEvent(Driver& oldDriver) {
    // Only the signals are handed over. The vehicle, the riding state and the waiting callbacks
    // stay with the old driver.
    RidingStateChanged.TakeOver(oldDriver.RidingStateChanged);
    VehicleChanged.TakeOver(oldDriver.VehicleChanged);
}

void Driver::OnDestroy() {
    if (_hasMoveLock) {  // he was getting off, and the camera waited for him
        InputSystem::Instance().SetMoveLock(false);
        if (CameraController* camera = Camera())
            camera->Target(nullptr, CameraBackTime, Ease::Linear);
    }
    if (_vehicle && _vehicle->IsRemoveWithDriver())
        _vehicle->RemoveVehicle();
}

void RidingStabilizer::OnLateFrame() {
    const auto* owner = Object().Get<CharacterBehavior>();
    const auto* driver = Object().Get<Driver>();
    if (!owner || !driver || !owner->IsAlive() || !IsPoseNoticed(*owner, _cullDistance))
        return;
    // Searched for until it is found, then kept.
    if (!_spine)
        _spine = KUtility::FindObjectByName(&Object(), _spineBoneName, false);
    if (!_spine)
        return;
    // Only the third angle is replaced, after the motion has posed the bone: (10, 20, -95) becomes
    // (10, 20, -120) with the default pitch.
    const Vec3 now = _spine->Place().EulerAngles();
    _spine->Place().SetEulerAngles({now.x, now.y, driver->SpinePitchAtRiding()});
}
