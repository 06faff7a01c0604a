/*
 * Reflects pets, their cages and their stats. A Pet holds a CageInfo and, if present, PetStats;
 * Pets carries a list of such records and AppearPet at most one.
 */
#include "messages/entities/Pet.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(CageInfo, RegionId, RegionName, Tile)
REFLECT(PetStats, Speed, PlaybackRate, Size, Level, Taste, InventoryCapacity, InventoryUsage, Life, Hungry, EatableTags,
        Statistics, IsRidable, IsFightable, IsOld, AgingSince, AgingUntil)
REFLECT(Pet, EntityId, EntityType, TamerEntityId, AnimalEntityType, Name, IsBoarding, IsSpawned, Stat, CageInfo)
REFLECT_EMPTY(GetPets)
REFLECT(Pets, Data)
REFLECT(AppearPet, EntityId, EntityType, Move, Survival, PetData)
REFLECT(DisappearPet, EntityId, EntityType, TamerEntityId)
}
