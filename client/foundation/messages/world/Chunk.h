#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Tells the game server which chunk the client is centred on.
struct SetChunk {
    ChunkPoint Chunk;
    REFLECTED_MESSAGE(199)
};

// The trees, rocks and other natural objects of one chunk: six bytes for each, its tile's x and y and its entity type.
struct Chunk {
    ChunkPoint _Chunk;
    std::vector<std::uint8_t> Garden;
    REFLECTED_MESSAGE(200)
};

// What has changed in a chunk's garden. The entity type 0 leaves a tile empty.
struct GardenDiff {
    ChunkPoint Chunk;
    std::vector<std::uint8_t> _GardenDiff;
    REFLECTED_MESSAGE(202)
};

// A natural object has become an entity of the server and has its id from now on.
struct AppearNatural {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    Point2 Tile;
    REFLECTED_MESSAGE(92)
};

struct DisappearEntityOnTile {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(112)
};

// A label for each of some tiles. Nobody sends or handles it.
struct TerrainDebug {
    engine::OrderedMap<Point2, std::string> TileLabels;
    REFLECTED_MESSAGE(2050)
};
}
