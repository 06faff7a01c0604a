#pragma once

#include "engine/types/Reflected.h"

namespace Logic::Item {

// What the player can do with an item that he picked. The first that fits is offered first.
enum class UseType {
    None = 0,
    Repair = 1,
    Eat = 2,
    Drink = 3,
    Taming = 4,
    Equip = 5,
    UnEquip = 6,
    Water = 7,
    Place = 8,
    Resurrection_Rewards = 9,
    Ticket = 10,
    TakeOut = 11,
    PutIn = 12,
    Drop = 13,
    Play = 14,  // an instrument
};
REFLECTED_ENUM(UseType)
}
