// What others ask TerrainA6 about tiles.

#include <algorithm>
#include <limits>

#include <glm/geometric.hpp>

#include "world/KSprite.h"
#include "world/NaturalObject.h"
#include "world/StaticObjectChunk.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/TerrainWater.h"

using engine::Vec2;
using engine::Vec3;
using Shared::Region::Biome;

namespace {

bool Contains(const auto& list, const auto& value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

// Null both for an object that is no natural sprite and for a natural one whose sprite is unset;
// callers cannot tell these apart.
const KSprite* SpriteOf(const ImmovableBase& immovable) {
    const auto* natural = dynamic_cast<const NaturalSpriteObject*>(&immovable);
    return natural ? natural->KSprite : nullptr;
}
}

// Packs the biome and two flags into one byte. This can be taken apart again as long as the mask
// bits stay clear of the biome numbers.
std::uint8_t TerrainA6::MaskBiome(Biome biome, bool isCollidable, bool isExcludePlant) {
    return static_cast<std::uint8_t>(static_cast<int>(biome) | (isCollidable ? CollidableMask : 0) |
                                     (isExcludePlant ? NotPlantableMask : 0));
}

std::uint8_t TerrainA6::GetRawTileBiome(const Vec3& worldPosition) {
    const TerrainChunk* chunk = GetChunkFromWorldPosition(worldPosition);
    // 255 stands for a place without a chunk, so callers must check for it before they take the
    // byte apart into biome and flags.
    return chunk ? chunk->GetRawTileBiome(worldPosition) : 255;
}
Biome TerrainA6::GetTileBiome(const Vec3& worldPosition) {
    const TerrainChunk* chunk = GetChunkFromWorldPosition(worldPosition);
    return chunk ? chunk->GetTileBiome(worldPosition) : Biome::Invalid;
}
std::uint8_t TerrainA6::TilePositionToRawBiome(const Point2& worldTile) {
    // Asks at the middle of the tile, away from its edges, where rounding could pick a neighbour.
    return GetRawTileBiome(TilePositionToWorldPosition(worldTile, true));
}
Biome TerrainA6::TilePositionToBiome(const Point2& worldTile) {
    return GetTileBiome(TilePositionToWorldPosition(worldTile, true));
}

TileObject* TerrainA6::GetTileObject(const Point2& worldTile) {
    const TerrainChunk* chunk = GetChunkFromTile(worldTile);
    // The chunk counts its tiles from its own corner, so the world tile is converted first. Null
    // means no chunk or no object there.
    return chunk ? chunk->StaticObjectChunk().GetTileObject(chunk->FromWorldTile(worldTile)) : nullptr;
}

float TerrainA6::GetWaterDepth(const Vec3& worldPosition) {
    const TerrainChunk* chunk = GetChunkFromWorldPosition(worldPosition);
    // 0 is also the answer where no chunk is found, so it does not prove that the place is dry.
    return chunk ? chunk->GetTileWaterDepth(worldPosition) : 0;
}
float TerrainA6::GetTileMinDepth(const Point2& worldTile) {
    const TerrainChunk* chunk = GetChunkFromTile(worldTile);
    const Point2 tile = chunk ? chunk->FromWorldTile(worldTile) : Point2();
    return chunk ? chunk->GetTileMinDepth(tile.x, tile.y) : 0;
}
float TerrainA6::GetTileMaxDepth(const Point2& worldTile) {
    const TerrainChunk* chunk = GetChunkFromTile(worldTile);
    const Point2 tile = chunk ? chunk->FromWorldTile(worldTile) : Point2();
    return chunk ? chunk->GetTileMaxDepth(tile.x, tile.y) : 0;
}

// Blends the water depths at the tile's four corners for a point within it. Where no chunk is
// found the result is 0 and `floor` keeps the value that the caller gave it.
float TerrainA6::GetTileDepth(const Vec2& floatTile, float& floor) {
    const Point2 worldTile(floatTile);
    const TerrainChunk* chunk = GetChunkFromTile(worldTile);
    if (!chunk)
        return 0;
    const Point2 tile = chunk->FromWorldTile(worldTile);
    float d00, d10, d01, d11;
    chunk->GetTileWaterDepth(tile.x, tile.y, d00, d10, d01, d11);
    // Must come before the blending, since the object may change the corner depths as well as the
    // floor.
    if (const TileObject* object = chunk->StaticObjectChunk().GetTileObject(tile))
        object->OverrideDepth(floor, d00, d10, d01, d11);
    else
        floor = 0;
    // The part of the position within the tile: (12.25, 7.5) lies in tile (12, 7) at (0.25, 0.5).
    const Vec2 offset = floatTile - worldTile.ToVector2();
    return TerrainWater::GetDepth(offset.x, offset.y, d00, d10, d01, d11);
}

Vec2 TerrainA6::GetWaterFlow(const Vec3& worldPosition) {
    const TerrainChunk* chunk = GetChunkFromWorldPosition(worldPosition);
    return chunk ? chunk->GetTileWaterFlow(worldPosition) : Vec2(0);
}

ImmovableBase* TerrainA6::GetMoveAffectingObject(const Vec3& worldPosition) {
    const TerrainChunk* chunk = GetChunkFromWorldPosition(worldPosition);
    return chunk ? chunk->GetMoveAffectingObject(worldPosition) : nullptr;
}

// Sorts what stands at a place by how it affects walking. The road test has to come first, because
// after it a missing sprite can mean just that there is no object at all.
TerrainA6::TileMoveType TerrainA6::GetTileMoveType(const Vec3& worldPosition) {
    const ImmovableBase* object = GetMoveAffectingObject(worldPosition);
    const KSprite* sprite = object ? SpriteOf(*object) : nullptr;
    if (object && !sprite)
        return TileMoveType::Road;  // beside plants, only finished roads change how one walks
    if (!sprite || !IsBushWhackableSize(*sprite))
        return TileMoveType::None;
    switch (sprite->SpriteColliderSize) {
        case SpriteColliderSize::Small:
            return TileMoveType::Small;
        case SpriteColliderSize::Medium:
            return TileMoveType::Medium;
        // Takes every size that passed IsBushWhackableSize and is neither Small nor Medium.
        default:
            return TileMoveType::Large;
    }
}

bool TerrainA6::IsBushWhackableSize(const KSprite& sprite) {
    // Relies on the order of the enum: a new size counts as whackable if it is placed after Tiny.
    return sprite.SpriteColliderSize > SpriteColliderSize::Tiny;
}
bool TerrainA6::IsBushWhackableSize(const ImmovableBase& immovable) {
    const KSprite* sprite = SpriteOf(immovable);
    return sprite && IsBushWhackableSize(*sprite);
}
bool TerrainA6::IsShakable(const ImmovableBase& immovable) {
    const KSprite* sprite = SpriteOf(immovable);
    return sprite && sprite->IsShakable;
}

// Looks through a square around the player's tile and stops at the first match. Both ends are
// included, so a length of 2 covers 5 by 5 tiles. Where no chunk is found the biome is Invalid,
// which matches if the caller lists it.
bool TerrainA6::HasBiomeInSquareRange(std::span<const Biome> biomes, const Vec3& clientPosition, int tileLength) {
    const Point2 middle(ClientPositionToTilePosition(clientPosition));
    for (int x = middle.x - tileLength; x <= middle.x + tileLength; ++x)
        for (int y = middle.y - tileLength; y <= middle.y + tileLength; ++y)
            if (Contains(biomes, TilePositionToBiome({x, y})))
                return true;
    return false;
}

bool TerrainA6::HasNaturalObjectInSquareRange(std::span<const int> entityTypes, const Vec3& clientPosition,
                                              int tileLength) {
    const Vec2 middle = ClientPositionToTilePosition(clientPosition);
    const auto length = static_cast<float>(tileLength);
    // Here the middle keeps its fraction, so the number of tiles varies. With length 2, a middle
    // of 10.5 covers tiles 8 to 12, while 10.0 covers 8 to 11, as the upper end is left out.
    const Point2 first(middle - length);
    for (int x = first.x; static_cast<float>(x) < middle.x + length; ++x)
        for (int y = first.y; static_cast<float>(y) < middle.y + length; ++y) {
            const TileObject* object = GetTileObject({x, y});
            // The object is null where no chunk is found, so such tiles count as bare.
            if (object && object->NaturalObject() && Contains(entityTypes, object->NaturalObject()->EntityType))
                return true;
        }
    return false;
}

// Tries each tile of every chunk that is not unloaded and returns the centre of the nearest match
// in client space. Without a match the result is the zero vector, which callers cannot tell from a
// match at the client's origin. The cost grows with the number of chunks, so it is no call for
// every frame.
template <class Matches>
Vec3 TerrainA6::GetNearestTile(const Vec3& clientPosition, Matches matches) const {
    const Vec3 from = ClientPositionToWorldPosition(clientPosition);
    float least = std::numeric_limits<float>::max();
    Vec3 nearest(0);
    for (int i = 0; i < ChunkCount(); ++i) {
        const TerrainChunk& chunk = GetChunk(i);
        // Chunks that are still being loaded are searched too.
        if (chunk.LoadingStatus() == TerrainChunk::TerrainChunkLoadingStatus::Unloaded)
            continue;
        for (int x = 0; x < NumTilesInChunkX; ++x)
            for (int y = 0; y < NumTilesInChunkY; ++y) {
                if (!matches(chunk, Point2(x, y)))
                    continue;
                const Vec3 place = chunk.LocalTileToWorldPosition(x, y, true);
                const Vec3 way = place - from;
                // Squared lengths order the same way as lengths and spare the root. Of equally
                // near tiles the first one found stays.
                if (const float distance = glm::dot(way, way); distance < least) {
                    least = distance;
                    // Distances are measured in world space on both sides; just the best place so
                    // far is converted for the caller.
                    nearest = WorldPositionToClientPosition(place);
                }
            }
    }
    return nearest;
}

Vec3 TerrainA6::GetNearestBiome(std::span<const Biome> biomes, const Vec3& clientPosition) const {
    // Capturing by reference is fine, as the matcher is used up before GetNearestTile returns. It
    // gets tiles local to the chunk and asks that chunk directly, without a lookup by world
    // position.
    return GetNearestTile(clientPosition, [&](const TerrainChunk& chunk, const Point2& tile) {
        return Contains(biomes, chunk.GetTileBiome(tile.x, tile.y));
    });
}

Vec3 TerrainA6::GetNearestNaturalObject(std::span<const int> entityTypes, const Vec3& clientPosition) const {
    return GetNearestTile(clientPosition, [&](const TerrainChunk& chunk, const Point2& tile) {
        const NaturalObject* natural = chunk.StaticObjectChunk().GetTileObject(tile)->NaturalObject();
        return natural && Contains(entityTypes, natural->EntityType);
    });
}
