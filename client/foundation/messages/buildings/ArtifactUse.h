#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/buildings/Cost.h"

// What players do with buildings and props that stand in the world.
namespace Messages {

struct OpenGate {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3804)
};

struct CloseGate {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3805)
};

struct FireBurnable {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2096)
};

struct ExtinguishBurnable {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2097)
};

struct RestOn {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2416)
};

struct Wash {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(13497)
};

// Makes the building the player's home, to return to.
struct SetAsHome {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2102)
};

// Burns an item, such as incense, so that the building has an effect to give.
struct ChargeEffect {
    std::string EntityId;
    Point2 Tile;
    std::string ItemId;
    REFLECTED_MESSAGE(820)
};

struct TakeEffect {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(821)
};

// Puts T-stones into a crack.
struct InvestToCrack {
    std::string EntityId;
    Point2 Tile;
    std::int32_t Amount = 0;
    REFLECTED_MESSAGE(3663)
};

// Gives items to a prop that waits for some, or deals with it without any.
struct ContactReactingProp {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(78452083)
};

// Repairs a building at once, for a price in gems.
struct RepairImmediate {
    std::string EntityId;
    Point2 Tile;
    Messages::Cost Cost;
    REFLECTED_MESSAGE(2056)
};

// What came of an action on a building, such as "rest".
struct ArtifactResponse {
    std::string ArtifactId;
    std::string Action;
    bool Success = false;
    REFLECTED_MESSAGE(310)
};
}
