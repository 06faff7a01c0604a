/*
 * Names for reflection the fields of the messages about uncovered chunks.
 */
#include "messages/world/Fog.h"

#include "net/WireTypes.h"

namespace Messages {

// `RegionMapInfo` nests a whole `DefoggedChunks`, so a field added to that type changes both
// answers.
REFLECT_EMPTY(GetDefoggedChunks)
REFLECT(DefoggedChunks, Chunks, Biomes)
REFLECT(GetRegionMapInfo, RegionId)
REFLECT(RegionMapInfo, RegionId, TileCount, DefoggedChunks)
}
