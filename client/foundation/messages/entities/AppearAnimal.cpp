/*
 * Lists the fields of an animal's display and of its appearance.
 */
#include "messages/entities/AppearAnimal.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(AnimalDisplay, EntityId, BaseScale, CollectibleDisplay)
REFLECT(AppearAnimal, EntityId, EntityType, Display, Level, Move, Survival)
}
