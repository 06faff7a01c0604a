#pragma once

#include <array>
#include <deque>
#include <memory>

#include "core/BitArray2D.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {
class Texture;
}

// What the player has not explored of the island stays covered on the map. The cover is a mask with a pixel for each
// tile; explored chunks are rubbed out of it, a hundred spots a frame, and so is the ground around the player as he
// walks.
class FogOfWarCover : public engine::Component {
public:
    // Covers an island of that many tiles along each edge.
    void Reset(int mapSize);
    const std::shared_ptr<engine::Texture>& Mask() const { return _mask; }

    void SetDefoggedChunks(const BitArray2D& visibleGrid);  // takes the place of spots that are still to be rubbed out
    bool HasDefoggingChunks() const;
    bool IsDefoggingCompleted() const { return _setDefoggingChunk && !HasDefoggingChunks(); }

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(FogOfWarCover)

protected:
    bool RubOutChunks();  // some that wait for it; false when there was none

private:
    void RubOut(const engine::Vec2& tile);

    std::shared_ptr<engine::Texture> _mask;
    // Chunks first, then what lies between neighbours: along x, along y and between four.
    std::array<std::deque<engine::Vec2>, 4> _defoggingChunks;
    bool _setDefoggingChunk = false;
    engine::Vec2 _lastFogRenderPos{-1};
};

// The same on the map of another island, where the player is not.
class FogOfSharedMap : public FogOfWarCover {
public:
    void OnCreate() override {}
    void OnFrame() override { RubOutChunks(); }

    REFLECTED_COMPONENT(FogOfSharedMap)
};
