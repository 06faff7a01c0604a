#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/Point2.h"
#include "engine/math/Vectors.h"

// Places as players tell them to each other. Their map is turned by 45 degrees, a unit of it is a metre, and its
// numbers begin at 100.
namespace MapPositionParser {

// World positions, on the island where the player is or on one whose edge measures `mapSize` in world units.
engine::Vec2 PositionToHumaneTile(const engine::Vec3& position);
engine::Vec2 PositionToHumaneTile(const engine::Vec3& position, int mapSize);
engine::Vec3 HumaneTileToPosition(const engine::Vec2& tile);
engine::Vec3 HumaneTileToPosition(const engine::Vec2& tile, int mapSize);
Point2 Round(const engine::Vec2& humaneTile);

std::string ToString(int x, int y);  // "(12, 34)"
inline std::string ToString(const Point2& position) {
    return ToString(position.x, position.y);
}
std::string GetPositionText(const Point2& humaneTile);  // for labels, with coloured letters

std::optional<Point2> TryParsePosition(std::string_view text);  // a text with exactly two numbers
std::optional<Point2> TryGetPosition(std::string_view text);    // the first such text in brackets
}
