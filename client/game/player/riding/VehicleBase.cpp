/*
 * Seats a rider on a vehicle, puts his body back afterwards, and gets the local player off before
 * requests that he can't make while riding. In the base seating, a movable vehicle becomes a child
 * of the rider, so moving him moves both, while his body alone hangs on the seat. DetachDriver
 * undoes both links.
 */
#include "player/riding/VehicleBase.h"

#include "core/KUtility.h"
#include "core/Maths.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "messages/entities/Riding.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/riding/Driver.h"

using engine::SceneObject;
using engine::Vec3;

REFLECT_COMPONENT(VehicleBase, engine::Component,
                  FIELDS(_rotateSpeed, _cameraHeight, _attachmentName, _spinePitchAtRiding), CALLS())

Driver* VehicleBase::Driver() const {
    return _driver;
}

void VehicleBase::SetDriver(::Driver* driver) {
    _driver = driver;
}

bool VehicleBase::IsLocalPlayers() const {
    return _driver && _driver->IsLocalPlayer();
}

bool VehicleBase::IsRidingMe() const {
    // A pet that follows its owner has a driver too, so he must also be riding, and riding this
    // one.
    return _driver && _driver->IsRiding() && _driver->Vehicle() == this;
}

std::string VehicleBase::OwnerName() const {
    return _driver ? _driver->DriverName() : std::string();
}

void VehicleBase::AttachDriver(::Driver& driver, SceneObject* saddle) {
    _driver = &driver;
    if (SetupSaddle(true, true, driver.IsLocalPlayer()))
        return;
    saddle = saddle ? saddle : &Object();
    SceneObject* seat = KUtility::FindObjectByName(saddle, _attachmentName, false);
    if (!seat)
        return engine::Log::Error(engine::Concat("No ", _attachmentName, " in ", saddle->Name));
    // The rider keeps his size, however large the model is.
    seat->Place().SetLocalScale(Vec3(1) / seat->Parent()->Place().WorldScale());

    SceneObject& rider = driver.Object();
    const Vec3 place = seat->Place().Position();
    rider.Place().SetPosition({place.x, 0, place.z});
    rider.Place().SetRotation(Place().Rotation());
    if (IsMovable()) {
        // The rider has just taken the vehicle's rotation, so a zero offset and the identity
        // rotation, w first, leave it facing as before.
        Object().SetParent(&rider, false);
        Place().SetLocalPosition(Vec3(0));
        Place().SetLocalRotation({1, 0, 0, 0});
        if (auto* animal = Object().Get<CharacterBehavior>())
            animal->TurnToYaw(0, true);
    }
    if (SceneObject* body = driver.SeatedBody()) {
        body->SetParent(seat, false);
        body->Place().SetLocalPosition(Vec3(0));
    }
}

void VehicleBase::DetachDriver(::Driver& driver) {
    if (IsMovable()) {
        Object().SetParent(nullptr);
        if (auto* animal = Object().Get<CharacterBehavior>())  // it goes on from where it looks
            animal->TurnToYaw(Utils::Maths::CalcYaw(Place()), true);
    }
    if (SceneObject* body = driver.SeatedBody())
        body->SetParent(driver.BodyParent(), false);
}

void VehicleBase::RemoveVehicle() {
    // Without waiting for a motion, so that his body is off the seat before the object is
    // destroyed.
    if (IsRidingMe())
        _driver->Unmount({}, true);
    engine::Destroy(Object());
}

void VehicleBase::RequestUnmountIfRiding(bool immediately, std::function<void()> onFinishUnmount) {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    ::Driver* driver = player ? player->Driver() : nullptr;
    if (driver && driver->IsRiding()) {
        // In the air no Unmount message is sent from here; the vehicle gets the callback and takes
        // over.
        if (immediately && driver->IsHovering())
            return driver->Vehicle()->AskToLand(std::move(onFinishUnmount));
        Connections::Frontend().Send(Messages::Unmount{}, true);
        // Starts the dismount now but passes false, so the motion still plays and the callback
        // waits for it.
        if (immediately)
            return driver->Unmount(std::move(onFinishUnmount), false);
    }
    if (onFinishUnmount)
        onFinishUnmount();
}
