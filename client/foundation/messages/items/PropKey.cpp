/*
 * Registers the entity id and tile that make up a PropKey.
 */
#include "messages/items/PropKey.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(PropKey, EntityId, Tile)
}
