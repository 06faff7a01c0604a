/*
 * Names the fields of the unused structures, so that reflection covers them like the others.
 */
#include "messages/world/Unused.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(Null)
REFLECT_EMPTY(Cancel)
REFLECT_EMPTY(Canceled)
REFLECT(_Dirty, EntityId, Level)
REFLECT(EntityKey, EntityId)
REFLECT(Sign, EntityId, (SessionToken, Secret))
}
