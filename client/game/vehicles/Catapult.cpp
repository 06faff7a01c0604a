/*
 * Passes the yaw, shots and state updates of a catapult building on to the VehicleCatapult in its
 * model, and switches the models of its stone heap. The yaw and the last shot are also stored, as
 * they may come before the model is there.
 */
#include "vehicles/Catapult.h"

#include "buildings/ArtifactManager.h"
#include "engine/objects/ReflectComponent.h"
#include "player/riding/Driver.h"
#include "vehicles/VehicleCatapult.h"

namespace {
const ArtifactManager::Kind<Catapult> catapults("Catapult");
}

REFLECT_COMPONENT(CatapultMagazine, engine::Component, FIELDS(_modelMany, _modelFull), CALLS())

void CatapultMagazine::UpdateMagazine(Quantity quantity) {
    // At most one model shows: Full hides the Many heap, and None hides both.
    _modelMany->SetActive(quantity == Quantity::Many);
    _modelFull->SetActive(quantity == Quantity::Full);
}

void Catapult::FireProjectile(const Messages::VehicleProjectileFired& message) {
    _lastProjectile = message;
    if (_vehicleCatapult)
        _vehicleCatapult->FireProjectile(message);
}

bool Catapult::OnUpdateDisplay(const ArtifactDisplay& display) {
    if (display.Yaw) {
        _yawAtAppear = *display.Yaw;
        if (_vehicleCatapult)
            _vehicleCatapult->TurnToYaw(_yawAtAppear);
    }
    return false;
}

bool Catapult::OnUpdateState(double) {
    if (_vehicleCatapult)
        _vehicleCatapult->UpdateRemainedProjectiles();
    return false;
}

void Catapult::ResourcesLoadCompleted() {
    _vehicleCatapult = Artifact().Object().GetInChildren<VehicleCatapult>();
    // A yaw that came before the model is caught up here; without one it turns to 0.
    if (_vehicleCatapult)
        _vehicleCatapult->TurnToYaw(_yawAtAppear);
}

// Whoever sits in it gets off before it goes.
void Catapult::OnRemoved() {
    if (_vehicleCatapult && _vehicleCatapult->IsRidingMe())
        _vehicleCatapult->Driver()->Unmount({}, true);
}
