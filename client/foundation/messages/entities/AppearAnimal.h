/*
 * Declares what describes an animal that comes into view: its looks, level, movement and survival
 * values.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/types/Reflected.h"
#include "messages/entities/Movement.h"
#include "messages/entities/Survival.h"
#include "messages/items/Collectible.h"

namespace Messages {

// Has its own message number besides being part of `AppearAnimal`, hence an `EntityId` of its own.
struct AnimalDisplay {
    std::string EntityId;
    float BaseScale = 0;
    std::optional<Messages::CollectibleDisplay> CollectibleDisplay;  // who may loot the animal
    REFLECTED_MESSAGE(2432)
};

struct AppearAnimal {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    AnimalDisplay Display;
    int Level = 0;
    Messages::Move Move;
    Messages::Survival Survival;
    REFLECTED_MESSAGE(91)
};
}
