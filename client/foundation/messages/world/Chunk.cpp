/*
 * Names for reflection the fields of the messages about chunks, gardens and natural objects.
 */
#include "messages/world/Chunk.h"

#include "net/WireTypes.h"

namespace Messages {

// `Garden` and `_GardenDiff` are plain byte arrays to these lists, which say nothing of the
// objects packed inside.
REFLECT(SetChunk, Chunk)
REFLECT(Chunk, _Chunk, Garden)
REFLECT(GardenDiff, Chunk, _GardenDiff)
REFLECT(AppearNatural, EntityId, EntityType, Tile)
REFLECT(DisappearEntityOnTile, EntityId, Tile)
REFLECT(TerrainDebug, TileLabels)
}
