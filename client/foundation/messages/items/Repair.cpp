/*
 * Registers the fields of the repair requests and the cost query.
 */
#include "messages/items/Repair.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(RepairItem, ItemId, KitItemIds)
REFLECT(RepairArtifact, EntityId, Tile, KitItemIds)
REFLECT(GetRepairImmediateCost, EntityId, Tile)
}
