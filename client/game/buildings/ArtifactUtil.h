#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "shared/Artifact.h"
#include "shared/Etc.h"
#include "world/TerrainA6.h"

// How a building is turned, as a direction, as angles of its models and as a place in a tile. What is no direction or
// rotation throws std::invalid_argument.
namespace ArtifactUtil {

using Shared::Artifact::Rotation;
using Shared::Etc::Direction;

constexpr float TileSize = TerrainA6::SingleTileSize;

std::string GetAssetDirectory(std::string_view resource);  // where models lie

Direction RotationToDirection(Rotation rotation);
engine::Vec3 DirectionToAngle(Direction direction);         // in degrees, about the upright axis
engine::Vec3 DirectionToForwardAngle(Direction direction);  // of what looks alike from both sides
engine::Vec2 GetDirectionPivot(Direction direction);        // the middle of that side, or the corner: 0 to 1
}
