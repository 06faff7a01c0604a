/*
 * Compares region ids with Session::Region at the time of the call, so an answer holds only until
 * the session moves to another island.
 */
#pragma once

#include "core/Session.h"
#include "messages/world/Points.h"

// Whether the player's own points lie on the island where he is.
namespace PointsExtension {

inline bool IsRechable(const Messages::RegionTile& point) {
    return point.Region.Id == Session::Region.Id;
}
inline bool IsRechable(const Messages::EntityTile& point) {
    return point.Region.Id == Session::Region.Id;
}
// A home on another island counts here too.
inline bool HasHome(const Messages::Points& points) {
    return points.HomePoint.has_value();
}
inline bool HasReachableHomePoint(const Messages::Points& points) {
    return points.HomePoint && IsRechable(*points.HomePoint);
}
inline bool HasReachableDeathPoint(const Messages::Points& points) {
    return points.DeathPoint && IsRechable(*points.DeathPoint);
}
}
