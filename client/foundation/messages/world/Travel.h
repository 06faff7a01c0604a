#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "net/Money.h"
#include "net/Pair.h"
#include "shared/Region.h"

namespace Messages {

// Asks for the sea routes from a port.
struct GetRoutes {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2030)
};

// The way to an island, free without a price.
struct Route {
    std::string RegionId;
    std::optional<Money> Price;
    REFLECTED
};

// By the islands' role and template: whether a new island can be reached, and the routes to known ones.
struct Routes {
    engine::OrderedMap<Shared::Region::Role, engine::OrderedMap<std::string, Pair<bool, std::vector<Route>>>> _Routes;
    REFLECTED_MESSAGE(2032)
};

struct TravelByRegion {
    std::string EntityId;
    Point2 Tile;
    std::string RegionId;
    REFLECTED_MESSAGE(2029)
};

// Nobody sends or handles it.
struct TravelByRegionTemplate {
    std::string EntityId;
    Point2 Tile;
    std::string RegionTemplateId;
    REFLECTED_MESSAGE(2031)
};

// Takes the player back to the port where the voyage began.
struct Withdraw {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2028)
};

// Asks for an island of a role or template that can be reached from a port.
struct RecommendRegion {
    std::string EntityId;
    Point2 Tile;
    std::optional<Shared::Region::Role> Role;
    std::optional<std::string> TemplateId;
    REFLECTED_MESSAGE(3001)
};

struct RecommendStableRegions {
    REFLECTED_MESSAGE(5792841)
};

struct RecommendedStableRegions {
    std::vector<Route> Routes;
    REFLECTED_MESSAGE(5792842)
};

struct TravelToStableRegion {
    std::string RegionId;
    REFLECTED_MESSAGE(20321235)
};
}
