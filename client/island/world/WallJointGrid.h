#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "core/Point2.h"
#include "engine/events/Signal.h"

class TerrainChunk;

// The posts of fences and gates in one chunk, by its tiles. A post is a byte: its material, and whether a wall may
// reach it from the tiles before it.
class WallJointGrid {
public:
    explicit WallJointGrid(const TerrainChunk& chunk) : _chunk(chunk) {}

    static engine::Signal<const TerrainChunk&> Cleared;  // the posts of a chunk are gone, and its walls have to go

    bool AddWallJoint(const Point2& tile, std::uint8_t jointType);  // false when nothing has changed
    bool RemoveWallJoint(const Point2& tile);
    void ClearAllJoints();
    bool IsJoint(const Point2& tile) const { return GetJointType(tile) != 0; }
    std::uint8_t GetJointType(const Point2& tile) const;  // 0 for none

private:
    static bool IsValidTileIndex(const Point2& tile);
    static std::size_t GetGridIndex(const Point2& tile) { return static_cast<std::size_t>(tile.x + 16 * tile.y); }

    const TerrainChunk& _chunk;
    std::array<std::uint8_t, 256> _wallJoints{};
};
