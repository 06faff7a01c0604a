/*
 * Lists the fields of the requests to buildings and props. Each request names its target by entity
 * id and tile, some add items, an amount or a price, and ArtifactResponse reports the outcome.
 */
#include "messages/buildings/ArtifactUse.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(OpenGate, EntityId, Tile)
REFLECT(CloseGate, EntityId, Tile)
REFLECT(FireBurnable, EntityId, Tile)
REFLECT(ExtinguishBurnable, EntityId, Tile)
REFLECT(RestOn, EntityId, Tile)
REFLECT(Wash, EntityId, Tile)
REFLECT(SetAsHome, EntityId, Tile)
REFLECT(ChargeEffect, EntityId, Tile, ItemId)
REFLECT(TakeEffect, EntityId, Tile)
REFLECT(InvestToCrack, EntityId, Tile, Amount)
REFLECT(ContactReactingProp, EntityId, Tile, ItemIds)
REFLECT(RepairImmediate, EntityId, Tile, Cost)
REFLECT(ArtifactResponse, ArtifactId, Action, Success)
}
