#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/WorldPosition.h"
#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Where a character is at one moment of server time.
struct Location {
    WorldPosition Position;
    float Yaw = 0;  // degrees
    double Time = 0;
    std::uint8_t Floor = 0;  // of the building under the character; 0 on open ground
    float Height = 0;        // above that floor
    REFLECTED
};

// One motion and the path that the character takes during it.
struct Movement {
    std::string MotionName;
    std::uint8_t MotionOption = 0;  // flags of NetworkEnums::MotionOption
    float PlaybackRate = 0;
    float RotSpeed = 0;  // degrees per second
    std::vector<Location> Path;
    REFLECTED
};

// The movement of a character, oldest part first: the player's to the server, everybody's from it.
struct Move {
    std::string EntityId;
    std::vector<Movement> Movements;
    REFLECTED_MESSAGE(4)
};

// The player sets off.
struct Depart {
    REFLECTED_MESSAGE(2448)
};

// The player jumps.
struct Dashed {
    REFLECTED_MESSAGE(2491)
};

// No message holds it.
struct MoveCommandBase {
    engine::Vec2 Position{};
    engine::Vec2 Direction{};
    std::uint64_t Time = 0;
    REFLECTED
};
}
