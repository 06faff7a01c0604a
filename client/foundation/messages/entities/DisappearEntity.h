#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// A player, an animal or a building leaves the player's view.
struct DisappearEntity {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    REFLECTED_MESSAGE(101)
};

// Buildings leave the player's view.
struct DisappearEntities {
    std::vector<std::string> EntityIds;
    REFLECTED_MESSAGE(324987)
};

// Nobody uses the structures from here on.
struct AppearEntity {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    REFLECTED
};

struct AppearEntityOnTile {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    Point2 Tile;
    REFLECTED
};

struct Display {
    std::string EntityId;
    REFLECTED_MESSAGE(102)
};
}
