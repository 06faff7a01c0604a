/*
 * Tells which of the player's points lie on his present island, by comparing region ids with
 * GameManager::Region.
 */
#include "map/PointsExtension.h"

#include "core/GameManager.h"
#include "messages/world/Points.h"

bool PointsExtension::IsRechable(const Messages::RegionTile& point) {
    return point.Region.Id == GameManager::Region.Id;
}

bool PointsExtension::IsRechable(const Messages::EntityTile& point) {
    return point.Region.Id == GameManager::Region.Id;
}

// A home on another island counts here, but not in HasReachableHomePoint.
bool PointsExtension::HasHome(const Messages::Points& points) {
    return points.HomePoint.has_value();
}

bool PointsExtension::HasReachableHomePoint(const Messages::Points& points) {
    return points.HomePoint && IsRechable(*points.HomePoint);
}

bool PointsExtension::HasReachableDeathPoint(const Messages::Points& points) {
    return points.DeathPoint && IsRechable(*points.DeathPoint);
}
