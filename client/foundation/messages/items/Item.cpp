/*
 * Registers the fields of an item and of the parts nested in it.
 */
#include "messages/items/Item.h"

#include "net/WireTypes.h"

namespace Messages {

// Container holds Items, and an Item can hold a Container in Ext, so the two nest.
REFLECT(Container, Capacity, Contents)
REFLECT(RepairRequirement, TagId, RepairPerformance)
REFLECT(Item, Id, Name, Description, Icon, Prototype, Level, OriginalLevel, ModifiableCount, ModifiedCount, Size,
        Durability, ColorR, ColorG, ColorB, Unstable, RepairRequirement, FounderId, FounderCategory, Tags,
        TagModifications, Performance, Ext, CollectibleId, GeneratorId)
REFLECT_EMPTY(ItemExtension)
}
