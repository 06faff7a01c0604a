#pragma once

#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// From the player's bag into a building.
struct PutInItem {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(2434)
};

struct TakeOutItem {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(2435)
};

struct PutInItemsIntoPet {
    std::string PetId;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(806)
};

struct TakeOutItemsFromPet {
    std::string PetId;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(807)
};

// Has an item that is still on its way to a cargo warphole delivered at once, for gems.
struct ReceiveCargoImmediately {
    std::string EntityId;
    Point2 Tile;
    std::string ItemId;
    REFLECTED_MESSAGE(3823)
};
}
