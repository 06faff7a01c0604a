/*
 * Lists the fields of a building's state for the reflection. ArtifactState gathers the smaller
 * records as optional parts, the two stats by way of ArtifactStats. A field that is added to one
 * of the structs must be added to its list here too, or the reflection doesn't know of it.
 */
#include "messages/buildings/ArtifactState.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Trap, Trapped, Broken)
REFLECT(Home, Capacity, ResidentEntityIds)
REFLECT(Cage, Size, RemainSize, Pets)
REFLECT(Crack, ActivatedSince, ActivatedUntil, CurrentInvestment, RequiredInvestment, InvestmentUnit, PotentialBiocoms)
REFLECT(Effector, RemainCount)
REFLECT(InventoryState, StorableTags, ReduceDurabilityVelocity)
REFLECT(ArtifactComfortStat, Factor, Complexity, Description)
REFLECT(ArtifactAntibacterialStat, Factor, Complexity, Description)
REFLECT(ArtifactStats, Comfort, Antibacterial)
REFLECT(CatapultState, RotSpeed, RequiredProjectileTags, Atk, AtkRangeMin, AtkRangeMax, DmgRadius, Cooltime,
        RemainedProjectilesSize, MaxProjectilesSize)
REFLECT(DefensiveState, Atk, LoadTime, AtkRange)
REFLECT(ArtifactState, EntityId, Durability, BuildingState, RepairImmediateCost, Repairement, Postprocess, GateOpened,
        Scribble, Trap, Farming, Home, Cage, Crack, Effector, Inventory, Stats, Access, Catapult, Defensive, Level,
        MaxHealth, ChangedName)
}
