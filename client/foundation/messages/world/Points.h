/*
 * Brings the player's special places on the map, and carries the requests to set, remove or go to
 * one of them.
 */
#pragma once

#include <optional>
#include <string>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/world/Region.h"
#include "net/ServerText.h"

namespace Messages {

// A thing that stands somewhere in the world.
struct EntityTile {
    // The type is qualified because the member has the same name and would hide it within the
    // struct.
    Messages::Region Region;
    Point2 Tile;
    std::optional<std::string> EntityId;
    OptionalServerText EntityName;
    REFLECTED
};

// The player's own points on the map.
struct Points {
    std::optional<EntityTile> HomePoint;
    // Unlike the other points this one is not optional, so a missing point cannot be told by an
    // empty optional.
    RegionTile ReturningPoint;
    std::optional<RegionTile> DeathPoint;
    std::optional<RegionTile> LastReturnPoint;
    std::optional<RegionTile> CampPoint;
    REFLECTED_MESSAGE(2033)
};

// Gives a tile but no region, whereas `ReturningPoint` in `Points` has both.
struct SetReturningPoint {
    Point2 Tile;
    REFLECTED_MESSAGE(2105)
};

struct RemoveDeathPoint {
    REFLECTED_MESSAGE(2034)
};

struct ReturnToHome {
    REFLECTED_MESSAGE(2100)
};
}
