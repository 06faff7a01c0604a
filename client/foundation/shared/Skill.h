/*
 * Numbers the categories of skills and the kinds of reward that their levels unlock.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Skill {

enum class Category {
    Invalid = -1,
    Survival = 0,
    // 1 has no name, nor have 6 and 11, so a category's number can't serve as its place in a list.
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

// What a level of a skill unlocks.
enum class RewardType {
    Invalid = -1,
    Generator = 0,
    GeneratorEnhancement = 1,
    Recipe = 2,
    RecipeEnhancement = 3,
    Blueprint = 4,
    EnvTolerance = 5,
    WeaponFramework = 6,
    CombatCapability = 7,
    Action = 8,
    ActionEnhancement = 9,
    SocialCapability = 10,
    Farming = 11,
    LivingCapability = 12,
    ActionPolicy = 13,
    AdditionalActionSet = 14,
    PetTameable = 15,
    Instrument = 16,
    // Far from the 16 before it, so a table indexed by these values would need 101 places.
    PartBlueprint = 100,
};
REFLECTED_ENUM(RewardType)
}
