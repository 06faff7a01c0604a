#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "net/ServerText.h"
#include "shared/System.h"

namespace Messages {

// A place that the player has explored, with its icon and title on the map.
struct PointOfInterest {
    Point2 Tile;
    Shared::System::PointOfInterest Type = Shared::System::PointOfInterest::Invalid;
    std::optional<std::string> Icon;
    OptionalServerText Title;
    std::optional<std::uint16_t> EntityType;
    REFLECTED
};

// Reports that the player has reached a place.
struct ExplorePOI {
    Point2 Tile;
    Shared::System::PointOfInterest Type = Shared::System::PointOfInterest::Invalid;
    std::optional<std::string> Icon;
    OptionalServerText Title;
    std::optional<std::uint16_t> EntityType;
    REFLECTED_MESSAGE(908)
};

struct GetExploredPOIs {
    std::string RegionId;
    REFLECTED_MESSAGE(902)
};

struct ExploredPOIs {
    std::vector<PointOfInterest> POIs;
    REFLECTED_MESSAGE(903)
};

struct GetPOICount {
    std::string RegionId;
    REFLECTED_MESSAGE(900)
};

// How many places an island has, explored or not.
struct POICount {
    std::uint8_t PortCount = 0;
    std::uint8_t WarpholeCount = 0;
    std::uint8_t CraterCount = 0;
    REFLECTED_MESSAGE(901)
};

struct RequestNearestPOI {
    Shared::System::PointOfInterest Type = Shared::System::PointOfInterest::Invalid;
    Point2 Tile;
    REFLECTED_MESSAGE(911)
};

struct NearestPOI {
    Shared::System::PointOfInterest Type = Shared::System::PointOfInterest::Invalid;
    std::optional<Point2> Tile;
    REFLECTED_MESSAGE(912)
};
}
