#include "messages/items/Warehouse.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(InventorySectionInfos, SectionName, UsedSize, MaxSize)
REFLECT(GetWarehouse, EntityId, Tile)
REFLECT(Warehouse, EntityId, SectionInfos)
REFLECT(GetSectionItems, EntityId, Tile, SectionName)
REFLECT(SectionItems, Items, ItemOrder)
REFLECT(WarehouseUpdated, EntityId, Items, RemovedItemIds, ItemOrder, ProtectedItems, SectionName, UsedSize, MaxSize)
REFLECT(AddItemsToWarehouse, EntityId, Tile, SectionName, ItemIds)
REFLECT(PopItemsFromWarehouse, EntityId, Tile, SectionName, ItemIds)
REFLECT(MoveItemsInWarehouse, EntityId, Tile, ItemIds, SourceSectionName, TargetSectionName)
}
