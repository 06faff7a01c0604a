/*
 * Declares the skill categories; 1, 6 and 11 are gaps, so a number within the range may name none.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Skill {

enum class Category {
    Invalid = -1,
    Survival = 0,
    MeleeCombat = 2,
    RangedCombat = 3,
    Defense = 4,
    Butchery = 5,
    Gathering = 7,
    Cooking = 8,
    Weaponcrafting = 9,
    Armorcrafting = 10,
    Constructing = 12,
    Farming = 13,
    Process = 14,
};
REFLECTED_ENUM(Category)
}
