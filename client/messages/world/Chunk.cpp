/*
 * Lists the fields of the two chunk messages for reflection.
 */
#include "messages/world/Chunk.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(SetChunk, Chunk)
REFLECT(TerrainDebug, TileLabels)
}
