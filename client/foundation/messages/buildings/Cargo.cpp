/*
 * Names the fields of the warphole messages: switching on a receiver, finding receivers, sending
 * items and looking up what has arrived.
 */
#include "messages/buildings/Cargo.h"

#include "net/WireTypes.h"

namespace Messages {

// Each list keeps the order of the declarations in the header, so compare the two when a field is
// added.
REFLECT(IsWarpholeAvailable, EntityId, Tile)
REFLECT(ActivateCargoReceiver, EntityId, Tile)
REFLECT(GetCargoReceivers, EntityId, Tile)
REFLECT(CargoReceiver, Region, Tile, EntityId, UsingSize, MaxSize)
REFLECT(CargoReceivers, PrivateReceiver, ClanReceiver, CostPerSize)
REFLECT(CargoDestination, RegionId, Tile, EntityId)
REFLECT(SendCargo, EntityId, Tile, ItemIds, Destination)
REFLECT(GetReceivedItems, EntityId, Tile)
REFLECT(ReceivingItem, WarpStartsAt, ReceivingAt, Item)
REFLECT(ReceivedItems, ReceivingItems, _ReceivedItems, UsingSize, MaxSize)
}
