#pragma once

namespace Messages {
struct EntityTile;
struct Points;
struct RegionTile;
}

// The player's own points on the map. He can walk to those on the island where he is.
namespace PointsExtension {

bool IsRechable(const Messages::RegionTile& point);
bool IsRechable(const Messages::EntityTile& point);
bool HasHome(const Messages::Points& points);
bool HasReachableHomePoint(const Messages::Points& points);
bool HasReachableDeathPoint(const Messages::Points& points);
}
