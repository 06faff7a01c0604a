/*
 * Registers the fields of the messages that move items between the player, buildings and pets.
 */
#include "messages/items/ItemTransfer.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(PutInItem, EntityId, Tile, ItemIds)
REFLECT(TakeOutItem, EntityId, Tile, ItemIds)
REFLECT(PutInItemsIntoPet, PetId, ItemIds)
REFLECT(TakeOutItemsFromPet, PetId, ItemIds)
REFLECT(ReceiveCargoImmediately, EntityId, Tile, ItemId)
}
