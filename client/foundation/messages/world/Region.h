#pragma once

#include <string>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "net/ServerText.h"
#include "shared/Region.h"

namespace Messages {

// An island. Its `Role` is `Invalid` where that of its template holds.
struct Region {
    std::string Id;
    std::string TerrainId;
    std::string TemplateId;
    Shared::Region::Role Role = Shared::Region::Role::Invalid;
    OptionalServerText Name;
    double CreatedAt = 0;
    REFLECTED_MESSAGE(2041)
};

struct RegionTile {
    Messages::Region Region;
    Point2 Tile;
    REFLECTED
};

struct GetRegion {
    std::string RegionId;
    REFLECTED_MESSAGE(2120)
};

// The island is going to vanish, in so many seconds.
struct RegionExpirationAlarm {
    float After = 0;
    REFLECTED_MESSAGE(2423)
};

// The island vanishes: in so many seconds the player is taken to the returning point.
struct RegionExpired {
    float After = 0;
    REFLECTED_MESSAGE(2424)
};

// The island has vanished and the player was taken to the returning point.
struct RegionMovedByExpiration {
    REFLECTED_MESSAGE(2425)
};
}
