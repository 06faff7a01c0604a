/*
 * Lists the roles and biomes of islands for the engine's reflection; the numbers in the header
 * have gaps, 2 and 8.
 */
#include "shared/Region.h"

#include "engine/types/Reflect.h"

namespace Shared::Region {

REFLECT_ENUM(Role, Invalid, Sandbox, Tutorial, Rural, Risky, Outpost, Urban, Safehouse)
REFLECT_ENUM(Biome, Invalid, TemperateForest, TropicalForest, Desert, Tundra, SnowField, Grassland, SwampMud, Volcanic,
             PebbleBeach, SandBeach, ColdOcean, WarmOcean, River, Lake, Lava)
}
