#pragma once

#include <string>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Tells the game server which chunk the client is centred on.
struct SetChunk {
    ChunkPoint Chunk;
    REFLECTED_MESSAGE(199)
};

// A label for each of some tiles. Nobody sends or handles it.
struct TerrainDebug {
    engine::OrderedMap<Point2, std::string> TileLabels;
    REFLECTED_MESSAGE(2050)
};
}
