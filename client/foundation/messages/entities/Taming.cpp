/*
 * Reflects the animal behind a set of reins and the taming reward effect.
 */
#include "messages/entities/Taming.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Reins, PetEntityType, VehicleEntityType, PetName, Size, Capacity)
REFLECT(TamingCompletedEffect, Type, AnimalEntityId, AnimalEntityType, ReinsId)
}
