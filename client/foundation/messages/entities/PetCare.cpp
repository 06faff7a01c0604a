/*
 * Reflects the pet care messages; the two for cages add an entity id and a tile to the pet's id.
 */
#include "messages/entities/PetCare.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(SpawnPet, PetId)
REFLECT(ReturnPet, PetId)
REFLECT(ReleasePet, PetId)
REFLECT(RenamePet, PetId, Name)
REFLECT(ResurrectPet, PetId)
REFLECT(Feeding, PetId, FoodIds)
REFLECT(FeedingSuccess, PetId)
REFLECT(PutInCage, EntityId, Tile, PetId)
REFLECT(TakeOutFromCage, EntityId, Tile, PetId)
}
