/*
 * Names the fields of a single tag and of a building's tag list.
 */
#include "messages/buildings/Tag.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Tag, Id, Level)
REFLECT(Tags, EntityId, _Tags)
}
