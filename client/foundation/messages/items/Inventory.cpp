/*
 * Registers the fields of the inventory messages: whole inventories, their parts, changes and the
 * requests for them.
 */
#include "messages/items/Inventory.h"

#include "net/WireTypes.h"

namespace Messages {

// ProtectedItems is a message by itself and also a field of InventoryInfos and InventoryUpdated.
REFLECT(ProtectedItems, ItemIds)
REFLECT(InventoryItems, EntityId, Items)
REFLECT(InventoryInfos, EntityId, MaxSize, LockedItemIds, ItemOrder, ProtectedItems)
REFLECT(Inventory, EntityId, InventoryItems, InventoryInfos, Wallet)
REFLECT(PetInventory, Inven)
REFLECT(InventoryUpdated, EntityId, Items, RemovedItemIds, ItemOrder, ProtectedItems)
REFLECT(GetInventory, Target)
REFLECT(GetInventoryInfos, Target)
REFLECT(GetInventoryItems, Target)
REFLECT(GetPetInventory, EntityId)
REFLECT(InventoryOrder, TargetArtifact, ItemOrder)
}
