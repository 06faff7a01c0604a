#pragma once

#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

// What players ask for their own pets. A pet is named by its entity id.
namespace Messages {

struct SpawnPet {
    std::string PetId;
    REFLECTED_MESSAGE(923570)
};

struct ReturnPet {
    std::string PetId;
    REFLECTED_MESSAGE(808)
};

// Gives the pet up for good.
struct ReleasePet {
    std::string PetId;
    REFLECTED_MESSAGE(74012)
};

struct RenamePet {
    std::string PetId;
    std::string Name;
    REFLECTED_MESSAGE(804)
};

struct ResurrectPet {
    std::string PetId;
    REFLECTED_MESSAGE(239187)
};

struct Feeding {
    std::string PetId;
    std::vector<std::string> FoodIds;
    REFLECTED_MESSAGE(805)
};

struct FeedingSuccess {
    std::string PetId;
    REFLECTED_MESSAGE(813)
};

// Moves a pet into the cage that stands on a tile.
struct PutInCage {
    std::string EntityId;
    Point2 Tile;
    std::string PetId;
    REFLECTED_MESSAGE(809)
};

struct TakeOutFromCage {
    std::string EntityId;
    Point2 Tile;
    std::string PetId;
    REFLECTED_MESSAGE(810)
};
}
