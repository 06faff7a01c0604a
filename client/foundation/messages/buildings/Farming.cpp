/*
 * Lists the fields of a plot's state and of the requests that plant, water, fertilize, ripen or
 * uproot what grows there.
 */
#include "messages/buildings/Farming.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Farming, PlantName, PlantedAt, GrowsUntil, Water, BiomeFitness, Fertilized, Fertilizer, SurplusFertilizer,
        RequiredFertilizer, RapidGrowthCost)
REFLECT(PlantSeed, EntityId, Tile, SeedItemId)
REFLECT(WaterPlant, EntityId, Tile, ItemIds)
REFLECT(FertilizePlant, EntityId, Tile, ItemIds)
REFLECT(GrowRapidly, EntityId, Tile)
REFLECT(UprootPlant, EntityId, Tile)
}
