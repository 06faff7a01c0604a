/*
 * Lists the fields of the add-on messages for the reflection.
 */
#include "messages/buildings/AddOns.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(GetAddOns, EntityId, Tile)
REFLECT(AddOns, _AddOns)
REFLECT(PlaceAddOns, EntityId, Tile, AddOnPlacements, PrevAddOnPlacements)
}
