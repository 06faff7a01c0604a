// TerrainA6's conversions between the spaces of the world.

#include "core/WorldPosition.h"
#include "world/ChunkPool.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"

using engine::Vec2;
using engine::Vec3;

// Client space is world space moved by SceneOrigin: with an origin at x 4096, world x 5000 becomes
// 904. Going there and back gives the same place as long as the origin has not changed in between.
Vec3 TerrainA6::WorldPositionToClientPosition(const Vec3& world) {
    return world - WorldPosition::SceneOrigin;
}
Vec3 TerrainA6::WorldPositionToClientPosition(const Vec2& worldXZ) {
    // The second number of a flat position is the world's z, not its height.
    return WorldPositionToClientPosition(Vec3(worldXZ.x, 0, worldXZ.y));
}
Vec3 TerrainA6::ClientPositionToWorldPosition(const Vec3& client) {
    return client + WorldPosition::SceneOrigin;
}

Vec2 TerrainA6::WorldPositionToTilePosition(const Vec3& world) {
    // Drops the height and keeps the fraction, which tells where within the tile the point lies.
    return Vec2(world.x, world.z) / static_cast<float>(SingleTileSize);
}
Vec2 TerrainA6::ClientPositionToTilePosition(const Vec3& client) {
    return WorldPositionToTilePosition(ClientPositionToWorldPosition(client));
}

Vec3 TerrainA6::TilePositionToWorldPosition(const Point2& tile, bool tileCenter) {
    return TilePositionToWorldPosition(tile.ToVector2(), tileCenter);
}
Vec3 TerrainA6::TilePositionToWorldPosition(const Vec2& tile, bool tileCenter) {
    // The centre offset is in world units, so it is added after the scaling.
    return Vec3(tile.x, 0, tile.y) * static_cast<float>(SingleTileSize) + (tileCenter ? TileCenterOffset : Vec3(0));
}
Vec3 TerrainA6::TilePositionToClientPosition(const Point2& tile, bool tileCenter) {
    return WorldPositionToClientPosition(TilePositionToWorldPosition(tile, tileCenter));
}
Vec3 TerrainA6::TilePositionToClientPosition(const Vec2& tile, bool tileCenter) {
    return WorldPositionToClientPosition(TilePositionToWorldPosition(tile, tileCenter));
}

// Cut towards zero, so that what lies just before the map's edge belongs to its first chunk.
Point2 TerrainA6::WorldPositionToChunkCoords(const Vec3& world) {
    // Half a chunk before the edge gives -0.5 and becomes 0, while one and a half chunks before it
    // gives -1.
    return Point2(Vec2(world.x / ChunkWidth, world.z / ChunkHeight));
}
Point2 TerrainA6::ClientPositionToChunkCoords(const Vec3& client) {
    return WorldPositionToChunkCoords(ClientPositionToWorldPosition(client));
}
Point2 TerrainA6::TilePositionToChunkCoords(const Point2& worldTile) {
    // The tile's corner is enough here, as a chunk's first tile begins right on the chunk's edge.
    return WorldPositionToChunkCoords(TilePositionToWorldPosition(worldTile, false));
}
Vec3 TerrainA6::ChunkCoordsToWorldPosition(const Point2& chunk) {
    return Vec3(chunk.x, 0, chunk.y) * static_cast<float>(ChunkWidth);
}
Vec3 TerrainA6::ChunkCoordsToClientPosition(const Vec2& chunk, float height) {
    // The height is a world height too, since SceneOrigin is taken from all three axes.
    return WorldPositionToClientPosition(Vec3(chunk.x * ChunkWidth, height, chunk.y * ChunkHeight));
}

TerrainChunk* TerrainA6::GetChunkFromWorldPosition(const Vec3& world) {
    // Checking for an instance first lets callers ask while there is no terrain; they get null,
    // just as for a missing chunk.
    return HasInstance() ? Instance()->GetLoadedChunk(WorldPositionToChunkCoords(world)) : nullptr;
}
TerrainChunk* TerrainA6::GetChunkFromTile(const Point2& worldTile) {
    return HasInstance() ? Instance()->GetLoadedChunk(TilePositionToChunkCoords(worldTile)) : nullptr;
}
bool TerrainA6::IsChunkLoaded(const Vec3& world) {
    const TerrainChunk* chunk = GetChunkFromWorldPosition(world);
    // Finding a chunk is not enough, as its status can still be other than Loaded.
    return chunk && chunk->LoadingStatus() == TerrainChunk::TerrainChunkLoadingStatus::Loaded;
}
