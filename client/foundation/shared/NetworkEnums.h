#pragma once

#include <cstdint>

// Numbers that messages carry as they are.
namespace NetworkEnums {

// The entity types of players.
enum EntityType : std::uint16_t { MALE = 1000, FEMALE = 1001 };

// How the motion of a movement is played, as a set of flags.
enum MotionOption : std::uint8_t {
    NORMAL = 0,
    LOOPING = 1,
    ALIGN_TO_PATH = 2,
    SNAP_ANGLE_BEGIN = 4,
    IN_PLACE_MOTION = 8,
    REVERSE = 16,
    PC_CLIENTSIDE_MOTION = 32,
    PHYSICAL_FORCED = 64,
    USE_LOCAL_ROOT_YAW = 128,
};
}
