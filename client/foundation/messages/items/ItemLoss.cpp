/*
 * Registers the fields of the messages about items thrown away, expired or unstable.
 */
#include "messages/items/ItemLoss.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(DumpItems, SourceProp, SourcePetEntityId, SectionName, ItemIds, Tile)
REFLECT(ItemExpired, ItemNames)
REFLECT_EMPTY(CheckUnstableItem)
REFLECT(ResultCheckUnstableItem, Result, TotalUnstableCount)
}
