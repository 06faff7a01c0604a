/*
 * Lists the skill categories and the rewards of skill levels for the engine's reflection.
 */
#include "shared/Skill.h"

#include "engine/types/Reflect.h"

namespace Shared::Skill {

// `Farming` is in both lists, as 13 among the categories and 11 among the rewards.
REFLECT_ENUM(Category, Invalid, Survival, MeleeCombat, RangedCombat, Defense, Butchery, Gathering, Cooking,
             Weaponcrafting, Armorcrafting, Constructing, Farming, Process)
REFLECT_ENUM(RewardType, Invalid, Generator, GeneratorEnhancement, Recipe, RecipeEnhancement, Blueprint, EnvTolerance,
             WeaponFramework, CombatCapability, Action, ActionEnhancement, SocialCapability, Farming, LivingCapability,
             ActionPolicy, AdditionalActionSet, PetTameable, Instrument, PartBlueprint)
}
