/*
 * Names for reflection the fields of a catapult's shot: the order, the timed announcement and the
 * cancellation, each with an EntityId.
 */
#include "messages/entities/Catapult.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(FireProjectileFromVehicle, EntityId, Tile, TargetPosition)
REFLECT(VehicleProjectileFired, EntityId, TargetPosition, ProjectileSpeed, PrepareAnimAt, FireAnimAt, ShootAt,
        WarnSince, WarnUntil, DmgAt, DmgRadius, CoolingUntil)
REFLECT(CancelFiredProjectile, EntityId)
}
