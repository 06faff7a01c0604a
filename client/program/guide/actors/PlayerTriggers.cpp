/*
 * Turns contacts with a collider into actions for the player who caused them. The base class
 * filters each contact by switch, direction and player, then calls the action of the derived class
 * and marks that direction as used. The derived classes begin guide flows, complete a to-do entry,
 * send a returning point to the server or call a method on another object.
 */
#include "guide/actors/PlayerTriggers.h"

#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "guide/PlayGuideSystem.h"
#include "messages/world/Points.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "progression/ToDoListSystem.h"
#include "world/TerrainA6.h"

// _isEntered and _isExited are not listed: they are state of the running trigger, not settings.
REFLECT_COMPONENT(PlayerTriggerBase, engine::Component, FIELDS(Activated, _localPlayerOnly, _onlyOnce), CALLS())
REFLECT_COMPONENT(PlayerTriggerGuide, PlayerTriggerBase, FIELDS(_flowNameEntered, _flowNameExited), CALLS())
REFLECT_COMPONENT(PlayerTriggerToDo, PlayerTriggerBase, FIELDS(_todoName), CALLS())
REFLECT_COMPONENT(PlayerTriggerMakeCheckPoint, PlayerTriggerBase, FIELDS(), CALLS())
REFLECT_COMPONENT(PlayerTriggerCustomCommand, PlayerTriggerBase, FIELDS(_objectName, _methodName), CALLS())

bool PlayerTriggerBase::CanBeTriggered(const engine::Collider& other, bool isEnter) const {
    // A collider without a PlayerBehavior on its own object is refused, and a refused contact does
    // not use up the single chance.
    const auto* player = other.Object().Get<PlayerBehavior>();
    return IsEnabled(isEnter) && player && (!_localPlayerOnly || player->IsLocalPlayer());
}

void PlayerTriggerBase::OnContactBegin(engine::Collider& other) {
    if (!CanBeTriggered(other, true))
        return;
    DoTriggerEnter(other);
    // The mark belongs to the trigger, not to a player. With _onlyOnce a second entry is refused,
    // while the first exit is still open.
    _isEntered = true;
}

void PlayerTriggerBase::OnContactEnd(engine::Collider& other) {
    if (!CanBeTriggered(other, false))
        return;
    DoTriggerExit(other);
    _isExited = true;
}

void PlayerTriggerGuide::DoTriggerEnter(engine::Collider&) {
    if (!_flowNameEntered.empty())
        PlayGuideSystem::Instance().BeginFlow(_flowNameEntered, true);
}

void PlayerTriggerGuide::DoTriggerExit(engine::Collider&) {
    if (!_flowNameExited.empty())
        PlayGuideSystem::Instance().BeginFlow(_flowNameExited, true);
}

void PlayerTriggerToDo::DoTriggerEnter(engine::Collider&) {
    if (!_todoName.empty())
        ToDoListSystem::Instance().CallComplete(_todoName);
}

void PlayerTriggerMakeCheckPoint::DoTriggerEnter(engine::Collider& other) {
    // The position is that of the player's collider, not of the trigger. The casts drop the
    // fraction, so tile 12.9 becomes 12.
    const engine::Vec2 tile = TerrainA6::ClientPositionToTilePosition(other.Place().Position());
    Connections::Frontend().Send(
        Messages::SetReturningPoint{Point2(static_cast<int>(tile.x), static_cast<int>(tile.y))});
}

void PlayerTriggerCustomCommand::DoTriggerEnter(engine::Collider&) {
    // An empty name or an object that is not found leaves nothing to call.
    engine::SceneObject* object = _objectName.empty() ? nullptr : Object().Owner().Find(_objectName);
    if (object && !_methodName.empty())
        engine::Send(*object, _methodName);
}
