#pragma once

#include <array>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "world/TileObject.h"

// The tiles of a chunk, counted within it, with what stands on them. Its object lies at the corner of the first one.
class StaticObjectChunk : public engine::Component {
public:
    static constexpr int Size = 16;

    TileObject* GetTileObject(const Point2& tile);  // null outside the chunk
    void ResetAllTiles();

    // Puts an object on a tile; `center` means the middle instead of the corner.
    void AttachObject(const Point2& tile, engine::SceneObject& staticObject, bool center, const engine::Vec3& offset,
                      const engine::Quat& rotation);

    // The one itself when all are taken.
    Point2 GetNearestEmptyTile(const Point2& tile) const;

    REFLECTED_COMPONENT(StaticObjectChunk)

private:
    std::array<TileObject, Size * Size> _tileObjects;
};
