#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Gauge.h"
#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/entities/Movement.h"
#include "messages/entities/Survival.h"
#include "messages/world/Statistics.h"
#include "net/ServerText.h"

namespace Messages {

// The cage that keeps a pet. `RegionId` is empty for a pet outside.
struct CageInfo {
    std::string RegionId;
    OptionalServerText RegionName;
    Point2 Tile;
    REFLECTED_MESSAGE(950843)
};

struct PetStats {
    std::uint16_t Speed = 0;
    float PlaybackRate = 0;
    int Size = 0;
    int Level = 0;
    std::string Taste;
    int InventoryCapacity = 0;
    int InventoryUsage = 0;
    GaugePtr Life;
    GaugePtr Hungry;
    std::vector<std::string> EatableTags;
    Messages::Statistics Statistics;
    bool IsRidable = false;
    bool IsFightable = false;
    bool IsOld = false;
    double AgingSince = 0;  // server times in seconds
    double AgingUntil = 0;
    REFLECTED_MESSAGE(4097198)
};

// A tamed animal and the player who tamed it.
struct Pet {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    std::string TamerEntityId;
    std::uint16_t AnimalEntityType = 0;  // chooses the creature that is shown
    OptionalServerText Name;
    bool IsBoarding = false;  // the tamer rides it
    bool IsSpawned = false;   // it is out in the world
    std::optional<PetStats> Stat;
    Messages::CageInfo CageInfo;
    REFLECTED_MESSAGE(1097965)
};

struct GetPets {
    REFLECTED_MESSAGE(14198037)
};

// The player's pets, or those in a cage.
struct Pets {
    std::vector<Pet> Data;
    REFLECTED_MESSAGE(29912234)
};

struct AppearPet {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    std::optional<Messages::Move> Move;
    Messages::Survival Survival;
    std::optional<Pet> PetData;
    REFLECTED_MESSAGE(94)
};

struct DisappearPet {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    std::string TamerEntityId;
    REFLECTED_MESSAGE(198246)
};
}
