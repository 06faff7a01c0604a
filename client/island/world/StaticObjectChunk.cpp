/*
 * Keeps the 16 by 16 tiles of one chunk in a flat array, row after row, and places objects
 * relative to the chunk's corner.
 */
#include "world/StaticObjectChunk.h"

#include <limits>

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(StaticObjectChunk, engine::Component, FIELDS(), CALLS())

TileObject* StaticObjectChunk::GetTileObject(const Point2& tile) {
    // Tile (3, 2) is element 3 + 2 * 16 = 35. Without the check on x, (16, 0) would silently be
    // tile (0, 1).
    const bool isInside = tile.x >= 0 && tile.y >= 0 && tile.x < Size && tile.y < Size;
    return isInside ? &_tileObjects[static_cast<std::size_t>(tile.x + tile.y * Size)] : nullptr;
}

void StaticObjectChunk::ResetAllTiles() {
    for (TileObject& tile : _tileObjects)
        tile.Reset();
}

void StaticObjectChunk::AttachObject(const Point2& tile, engine::SceneObject& staticObject, bool center,
                                     const engine::Vec3& offset, const engine::Quat& rotation) {
    constexpr float TileSize = 200;
    staticObject.SetParent(&Object(), false);
    staticObject.Place().SetLocalRotation(rotation);
    // The tile's y runs along z: the centre of tile (3, 2) is at x 700, z 500, before the offset.
    staticObject.Place().SetLocalPosition(
        engine::Vec3(static_cast<float>(tile.x) * TileSize, 0, static_cast<float>(tile.y) * TileSize) + offset +
        (center ? engine::Vec3(TileSize / 2, 0, TileSize / 2) : engine::Vec3(0)));
}

Point2 StaticObjectChunk::GetNearestEmptyTile(const Point2& tile) const {
    Point2 nearest = tile;
    int least = std::numeric_limits<int>::max();
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const int distance = (x - tile.x) * (x - tile.x) + (y - tile.y) * (y - tile.y);
            // Squared distances suffice for comparing. Among equally near tiles the first in row
            // order wins, because the comparison is strict.
            if (distance < least && _tileObjects[static_cast<std::size_t>(x + y * Size)].IsEmpty()) {
                least = distance;
                nearest = {x, y};
            }
        }
    return nearest;
}
