/*
 * Names for reflection the fields of the messages that end or move a stay, delete the account or
 * switch a status effect.
 */
#include "messages/world/Session.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Evicted, Reason)
REFLECT(Emigrated, Type)
REFLECT_EMPTY(DeregisterUser)
REFLECT(ToggleStatusEffect, Id, Toggle)
}
