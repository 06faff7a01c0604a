/*
 * Finds what a touched scene object belongs to, and frames the motions that players do with such
 * things. PlayMotion tells the listeners, locks walking and hands the motion to the local player's
 * updater, if there is one. OnPlayMotionFinished has to follow it, because the lock set here is
 * released there.
 */
#include "interaction/SelectableObject.h"

#include "engine/objects/ReflectComponent.h"
#include "input/InputSystem.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"

using engine::SceneObject;

REFLECT_COMPONENT(SelectableObject, engine::Component, FIELDS(Selectable, _entityId, _interactableDistance), CALLS())

engine::Signal<> SelectableObject::MotionBegan;
engine::Signal<> SelectableObject::MotionEnded;

std::string SelectableObject::GetName() const {
    return Object().Name;
}

SelectableObject* SelectableObject::Of(const SceneObject& object) {
    // Only the nearest owner counts: if it is not Selectable or not wanted, the answer is null,
    // even when another one stands above it.
    auto* owner = object.GetInParent<SelectableObject>();
    return owner && owner->Selectable && owner->IsWanted() ? owner : nullptr;
}

SceneObject* SelectableObject::FindSelectable(const SceneObject& object) {
    const SelectableObject* owner = Of(object);
    return owner ? &owner->Object() : nullptr;
}

void SelectableObject::PlayMotion(const std::string& motionState, float time, const std::string& equipment,
                                  const ItemColor& color) {
    MotionBegan();
    InputSystem::Instance().SetMoveLock(true);
    if (LocalMotionUpdater* updater = PlayerController::MotionUpdater())
        updater->Motion(motionState, {.Time = time, .Equip = equipment, .EquipColor = color});
}

void SelectableObject::OnPlayMotionFinished() {
    MotionEnded();
    InputSystem::Instance().SetMoveLock(false);
}
