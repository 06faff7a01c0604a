/*
 * Reflects the messages about death, rescue and revival. Revived and ReturnToCamp have no fields,
 * so their arrival is all they tell.
 */
#include "messages/entities/Death.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Dead, DeadAt)
REFLECT(Revive, WarpholeTile)
REFLECT_EMPTY(Revived)
REFLECT_EMPTY(ReturnToCamp)
REFLECT(SetResurrectionRewards, ItemIds)
REFLECT(PlayerCPR, SentAt, RescuerId, TargetId, State)
REFLECT(Resurrect, EntityId, Score)
REFLECT(ResurrectionReady, HelperEntityId, ValidUntil, RewardItemIds)
REFLECT(ConfirmResurrection, HelperEntityId)
REFLECT(RespawnPoint, Id, Position)
}
