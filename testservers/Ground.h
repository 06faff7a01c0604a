#pragma once

#include "core/Point2.h"
#include "core/WorldPosition.h"

// Places on an island, and what lies between them.
namespace TestServers {

constexpr float TileSize = 200;  // world units

Point2 TileAt(const WorldPosition& place);
WorldPosition CentreOf(const Point2& tile);

float Distance(const WorldPosition& from, const WorldPosition& to);
float YawTo(const WorldPosition& from, const WorldPosition& to);  // in degrees: how who stands here looks there
}
