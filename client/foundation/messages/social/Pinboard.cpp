/*
 * Names for reflection the fields of the message that writes on a pinboard.
 */
#include "messages/social/Pinboard.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(WriteToRegionPinboard, EntityId, Tile, PlayerId, Content)
}
