/*
 * Registers the fields of the messages for using and locking items.
 */
#include "messages/items/ItemUse.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(UseItem, ItemId, Accept)
REFLECT(ItemUsed, Motion, Time, Msg)
REFLECT(AskEatFoodOverrideStatusEffect, ItemId)
REFLECT(LockOrUnlockItems, Lock, ItemIds)
}
