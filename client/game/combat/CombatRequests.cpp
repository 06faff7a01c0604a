// What the player asks for in a battle, and whom he may fight.
#include <algorithm>

#include "clans/ClanSystem.h"
#include "combat/CombatSystem.h"
#include "core/Session.h"
#include "login/OptionSystem.h"
#include "messages/entities/Attack.h"
#include "messages/entities/CombatActions.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "social/PartySystem.h"
#include "world/ImmovableBase.h"
#include "world/TerrainA6.h"

using engine::Vec3;
using R7Network::ReplyMessageHandlerRegistrar;

namespace {
// What can be reserved beside actions: where to go, and whom to fight.
constexpr const char* ReservedActionNameMoveTo = "move_to";
// The names from here down travel in the ActionSet field of ReserveAction, the same field that
// SendReserveAction fills with an action key, so no key of a real action may equal one of them.
constexpr const char* ReservedActionNameChangeTarget = "change_target";
constexpr const char* ReserveActionNameKeepPosition = "keep_position";
constexpr const char* ReserveActionNameChaseTarget = "chase_target";

// Reads the flag that OnServerSideBattleBegin and OnServerSideBattleEnd set on the controller, not
// _combatMode. The two differ after the player's death: _combatMode is already false, while this
// stays true until the server ends the battle. Without a controller the answer is false.
bool IsInBattle() {
    return PlayerController::HasInstance() && PlayerController::Instance()->IsInServerSideBattle();
}

// Drops the height: (3, 7, 5) becomes (3, 5).
WorldPosition OnTheMap(const Vec3& world) {
    return {world.x, world.z};
}
}

void CombatSystem::TryServerSideBattleEnter(const SceneObject* target) {
    if (IsInBattle() || !target)
        return;
    Messages::EnterBattle request;
    if (const auto* character = target->Get<CharacterBehavior>()) {
        request.EntityId = character->EntityId;
    } else if (const auto* immovable = target->Get<ImmovableBase>()) {
        // An immovable is named by its id together with its tile; a character needs the id alone.
        request.EntityId = immovable->EntityId;
        request.Tile = immovable->WorldTile;
    }
    // A target that is neither character nor immovable leaves the id empty, and then nothing is
    // sent.
    if (!request.EntityId.empty())
        Connections::Frontend().Send(request);
}

void CombatSystem::RequestServerSideBattleLeaving() {
    if (IsInBattle())
        Connections::Frontend().Send(Messages::ExitBattle{});
}

void CombatSystem::ReEnterBattle() {
    Connections::Frontend().Send(Messages::ResumeBattle{});
}

void CombatSystem::RequestAttack() {
    if (!IsInBattle())
        Connections::Frontend().Send(Messages::RequestAttack{});
}

ReplyMessageHandlerRegistrar CombatSystem::SendReserveAction(const std::string& actionKey) {
    return Connections::Frontend().Send(Messages::ReserveAction{.ActionSet = actionKey});
}

void CombatSystem::RequestTargetChange(const std::string& entityId) {
    Connections::Frontend().Send(
        Messages::ReserveAction{.ActionSet = ReservedActionNameChangeTarget, .EntityId = entityId});
}

// The tile is turned into a world position first, because the message carries map coordinates and
// not tiles.
void CombatSystem::RequestTargetChange(const std::string& entityId, const Point2& tile) {
    Connections::Frontend().Send(
        Messages::ReserveAction{.ActionSet = ReservedActionNameChangeTarget,
                                .EntityId = entityId,
                                .Pos = OnTheMap(TerrainA6::TilePositionToWorldPosition(tile, false))});
}

void CombatSystem::RequestMoveTo(const Vec3& position) {
    // Asks for _combatMode and not IsInBattle, so a player who has died sends no more moves
    // although the server's battle may still run.
    if (_combatMode)
        Connections::Frontend().Send(
            Messages::ReserveAction{.ActionSet = ReservedActionNameMoveTo,
                                    .Pos = OnTheMap(TerrainA6::ClientPositionToWorldPosition(position)),
                                    .CancelMove = true});
}

void CombatSystem::RequestKeepPosition(const WorldPosition& position) {
    Connections::Frontend().Send(Messages::ReserveAction{.ActionSet = ReserveActionNameKeepPosition, .Pos = position});
}

void CombatSystem::RequestChaseTarget() {
    Connections::Frontend().Send(Messages::ReserveAction{.ActionSet = ReserveActionNameChaseTarget});
}

// --- Ways to fight

std::string CombatSystem::GetValidPolicy(std::string_view policyId) const {
    // Has to come first, since front() on an empty list is undefined.
    if (AvailablePolicies.empty())
        return {};
    const auto offered = std::ranges::find(AvailablePolicies, policyId, &Messages::PolicyInfo::Id);
    // With "a" and "b" offered, "b" yields "b", while "c" or an empty id yields "a".
    return offered == AvailablePolicies.end() ? AvailablePolicies.front().Id : offered->Id;
}

// Leaves _currentPolicy alone; it changes when the server's answer reaches OnPolicyChanged. Until
// then a repeated call with the same id sends again.
void CombatSystem::ChangePolicy(const std::string& policyId) {
    if (!policyId.empty() && policyId != _currentPolicy)
        Connections::Frontend().Send(Messages::ChangePolicy{policyId});
}

void CombatSystem::OnPolicyChanged(const Messages::PolicyChanged& message) {
    RunAwayNow = message.Runaway;
    UseDirection = message.UseDirection;
    _currentPolicy = message.PolicyName;
    // Comes last, so that listeners already read the new flags and the new id.
    PolicyChanged(_currentPolicy);
}

ReplyMessageHandlerRegistrar CombatSystem::SelectDirectionPolicy(DamageDirection direction) {
    return Connections::Frontend().Send(Messages::SelectAttackDirection{direction});
}

// --- Players against players

bool CombatSystem::IsPvPEnabled() {
    return Session::Region.Role() == Shared::Region::Role::Outpost && OptionSystem::GetBattlePvPEnabled();
}

// All four conditions must hold: not the player himself, a region and an option that allow such
// fights, not in his party, and neither of his clan nor of an alliance.
bool CombatSystem::IsHostilePlayer(const PlayerBehavior& other) {
    return other.EntityId != Session::PlayerId && IsPvPEnabled() &&
           !Logic::PartySystem::Instance().IsInParty(other.EntityId, true) && !ClanSystem::IsMyClanOrAlliance(other);
}
