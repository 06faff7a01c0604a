#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// A player's best blow against a punching machine.
struct LeaderboardContent {
    std::string UserId;
    double At = 0;
    std::optional<std::int32_t> Damage;
    REFLECTED
};

struct Leaderboard {
    std::vector<LeaderboardContent> Contents;  // the best first
    REFLECTED
};

struct GetPunchMachineLeaderboard {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(785103)
};

struct PunchMachineLeaderboards {
    Leaderboard RegionRecentLeaderboard;
    Leaderboard RegionTotalLeaderboard;
    Leaderboard GlobalLeaderboard;
    std::optional<LeaderboardContent> MyScore;
    REFLECTED_MESSAGE(4625394)
};

// Nobody sends it.
struct GetPunchMachineCost {
    REFLECTED_MESSAGE(98241)
};
}
