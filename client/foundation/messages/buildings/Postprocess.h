#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// The finishing time that follows construction. Other players can help to shorten it.
struct Postprocess {
    double StartedAt = 0;
    double EndsAt = 0;
    std::vector<std::string> Helpers;
    std::int32_t MaxHelperCount = 0;
    REFLECTED
};

struct HelpPostprocess {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2442)
};

// By how many seconds the help has changed the finishing time, and how often the player can help today.
struct HelpedPostprocess {
    float Timedelta = 0;
    std::int32_t LeftHelpableCount = 0;
    REFLECTED_MESSAGE(2444)
};

// Ends the finishing time at once, for a price in gems.
struct SkipPostprocess {
    std::string EntityId;
    Point2 Tile;
    std::int64_t Cost = 0;
    REFLECTED_MESSAGE(2450)
};
}
