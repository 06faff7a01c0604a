#pragma once

#include <optional>
#include <string>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Asks to ride the pet at hand.
struct Mount {
    REFLECTED_MESSAGE(802)
};

// Refuses it.
struct PetIsHungry {
    REFLECTED_MESSAGE(814)
};

struct Unmount {
    REFLECTED_MESSAGE(803)
};

// `WithVoucher` says how the ticket is paid. It is missing where no ticket is needed.
struct MountAirBalloon {
    std::optional<bool> WithVoucher;
    REFLECTED_MESSAGE(123987)
};

// From the server, the order to land; to the server, the news that the player has got off.
struct UnmountAirBalloon {
    REFLECTED_MESSAGE(135867)
};

// Takes the seat of a building that can be driven, such as a catapult.
struct MountVehicle {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(327918)
};

struct UnmountVehicle {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(192834)
};
}
