#pragma once

#include <string>

#include "engine/types/Reflected.h"

namespace MotionInfo {

// The motions of who rides a vehicle.
struct RideMotionSet {
    std::string Mount = "Ride_Mount";
    std::string DisMount = "Ride_DisMount";
    std::string StandMount = "Ride_Stand_Mount";
    std::string RunMount = "Ride_Run_Mount";
    REFLECTED
};
}
