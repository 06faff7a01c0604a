#include "messages/items/WarehouseSections.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(MakeSection, EntityId, Tile, SectionName)
REFLECT(RemoveSection, EntityId, Tile, SectionName)
REFLECT(RenameWarehouseSection, EntityId, Tile, SectionName, NewName)
REFLECT(SetSectionOrder, EntityId, Tile, SectionOrder)
REFLECT(SetSectionItemOrder, EntityId, Tile, SectionName, ItemOrder)
REFLECT(SectionUpdated, EntityId, Tile, Added, Removed, Renamed)
}
