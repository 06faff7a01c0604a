#pragma once

#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Asks what a laboratory of the clan can research.
struct GetAvailableResearch {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(5987333)
};

struct AvailableResearch {
    std::vector<std::string> ResearchList;
    REFLECTED_MESSAGE(5987334)
};

struct ClanResearch {
    std::string ResearchId;
    double Until = 0;          // runs until then
    double CooltimeUntil = 0;  // cannot begin again before
    std::string LabEntityId;
    REFLECTED_MESSAGE(5987335)
};

struct GetClanResearch {
    REFLECTED_MESSAGE(5987341)
};

struct ClanResearchList {
    std::vector<ClanResearch> ResearchList;
    REFLECTED_MESSAGE(5987342)
};

struct StartClanResearch {
    std::string EntityId;
    Point2 Tile;
    std::string Id;
    REFLECTED_MESSAGE(3702)
};
}
