/*
 * Gives reflection the fields of the action messages, so a field added to one of these structs has
 * to be named here too. ActionAvailability and ActionStatus have no message number and travel
 * inside Actions and ActivatedActions.
 */
#include "messages/entities/CombatActions.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(ActionAvailability, Available, Stamina)
REFLECT(Actions, ActionSetAvailabilities)
REFLECT_EMPTY(GetActions)
REFLECT(ActionStatus, Id, State, Since, Until)
REFLECT(ActivatedActions, EntityId, EventAt, Actions)
REFLECT(ReserveAction, ActionSet, EntityId, Pos, CancelMove)
REFLECT(ActionReserved, EntityId, EventAt, ActionSetId, ActionId, EfxType, Until)
REFLECT(ActionBegun, ActionSetId, Since, Until, CooldownUntil)
REFLECT(ActiveActionCanceled, CanceledAt)
REFLECT(ActiveActionUsed, ActionSetId, ActionId, UsedAt, CooldownUntil)
REFLECT(ReactiveActionStandby, ActionSetId, ActionId, Since, Until, CooldownUntil)
REFLECT(ReactiveActionActivated, ActivatedAt)
REFLECT(AttackCoolTimeUpdated, Until)
}
