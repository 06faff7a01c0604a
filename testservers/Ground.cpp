/*
 * Converts between world positions and tiles, and measures distance and direction from x and y.
 */
#include "testservers/Ground.h"

#include <cmath>

#include <glm/trigonometric.hpp>

namespace TestServers {

Point2 TileAt(const WorldPosition& place) {
    return {static_cast<int>(place.x / TileSize), static_cast<int>(place.y / TileSize)};
}

WorldPosition CentreOf(const Point2& tile) {
    return {(static_cast<float>(tile.x) + 0.5f) * TileSize, (static_cast<float>(tile.y) + 0.5f) * TileSize};
}

float Distance(const WorldPosition& from, const WorldPosition& to) {
    return std::hypot(to.x - from.x, to.y - from.y);
}

// With x as the first argument, 0 degrees points along +y and 90 along +x.
float YawTo(const WorldPosition& from, const WorldPosition& to) {
    return glm::degrees(std::atan2(to.x - from.x, to.y - from.y));
}
}
