/*
 * Reflects the riding messages; those for pets are empty, while those for vehicles name entity and
 * tile.
 */
#include "messages/entities/Riding.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(Mount)
REFLECT_EMPTY(PetIsHungry)
REFLECT_EMPTY(Unmount)
REFLECT(MountAirBalloon, WithVoucher)
REFLECT_EMPTY(UnmountAirBalloon)
REFLECT(MountVehicle, EntityId, Tile)
REFLECT(UnmountVehicle, EntityId, Tile)
}
