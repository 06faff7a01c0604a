#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "core/WorldPosition.h"
#include "engine/types/Reflected.h"

namespace Messages {

// The player has died.
struct Dead {
    double DeadAt = 0;
    REFLECTED_MESSAGE(130)
};

// The dead player asks to live again, where it lies or at a warphole.
struct Revive {
    std::optional<Point2> WarpholeTile;
    REFLECTED_MESSAGE(2101)
};

struct Revived {
    REFLECTED_MESSAGE(131)
};

struct ReturnToCamp {
    REFLECTED_MESSAGE(3462987)
};

// The items that the dead player offers to whoever revives it.
struct SetResurrectionRewards {
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(133)
};

// What a rescuer does to a dead player, shown to everybody around. `State` is "Run", "Interrupt" or "End".
struct PlayerCPR {
    double SentAt = 0;
    std::string RescuerId;
    std::string TargetId;
    std::string State;
    REFLECTED_MESSAGE(1001)
};

// The rescuer has finished, with a score from 0 to 100.
struct Resurrect {
    std::string EntityId;
    float Score = 0;
    REFLECTED_MESSAGE(132)
};

// A rescuer offers the dead player to live again.
struct ResurrectionReady {
    std::string HelperEntityId;
    double ValidUntil = 0;
    std::vector<std::string> RewardItemIds;
    REFLECTED_MESSAGE(56238473)
};

struct ConfirmResurrection {
    std::string HelperEntityId;
    REFLECTED_MESSAGE(56238474)
};

// No message holds it.
struct RespawnPoint {
    std::uint8_t Id = 0;
    WorldPosition Position;
    REFLECTED
};
}
