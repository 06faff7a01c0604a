/*
 * Names for reflection the fields of the player's map points and of the requests that change or
 * use them.
 */
#include "messages/world/Points.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(EntityTile, Region, Tile, EntityId, EntityName)
REFLECT(Points, HomePoint, ReturningPoint, DeathPoint, LastReturnPoint, CampPoint)
REFLECT(SetReturningPoint, Tile)
REFLECT_EMPTY(RemoveDeathPoint)
REFLECT_EMPTY(ReturnToHome)
}
