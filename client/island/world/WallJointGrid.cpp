/*
 * Keeps one byte for each tile of a 16 by 16 chunk and turns away tiles outside it, so a caller
 * may ask about neighbours beyond the edge.
 */
#include "world/WallJointGrid.h"

#include <utility>

engine::Signal<const TerrainChunk&> WallJointGrid::Cleared;

bool WallJointGrid::IsValidTileIndex(const Point2& tile) {
    return tile.x >= 0 && tile.y >= 0 && tile.x < 16 && tile.y < 16;
}

std::uint8_t WallJointGrid::GetJointType(const Point2& tile) const {
    return IsValidTileIndex(tile) ? _wallJoints[GetGridIndex(tile)] : std::uint8_t{0};
}

bool WallJointGrid::AddWallJoint(const Point2& tile, std::uint8_t jointType) {
    if (!IsValidTileIndex(tile))
        return false;
    return std::exchange(_wallJoints[GetGridIndex(tile)], jointType) != jointType;
}

bool WallJointGrid::RemoveWallJoint(const Point2& tile) {
    return AddWallJoint(tile, 0);
}

void WallJointGrid::ClearAllJoints() {
    _wallJoints.fill(0);
    // The bytes are already zero when listeners run, so IsJoint is false for them.
    Cleared(_chunk);
}
