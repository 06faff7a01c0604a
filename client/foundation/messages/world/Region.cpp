/*
 * Names for reflection the fields of an island, of a tile on it and of the notices about its
 * expiration.
 */
#include "messages/world/Region.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Region, Id, TerrainId, TemplateId, Role, Name, CreatedAt)
REFLECT(RegionTile, Region, Tile)
REFLECT(GetRegion, RegionId)
REFLECT(RegionExpirationAlarm, After)
REFLECT(RegionExpired, After)
REFLECT_EMPTY(RegionMovedByExpiration)
}
