/*
 * Gives reflection the names of the skill categories, listed without their numbers.
 */
#include "shared/Skill.h"

#include "engine/types/Reflect.h"

namespace Shared::Skill {

REFLECT_ENUM(Category, Invalid, Survival, MeleeCombat, RangedCombat, Defense, Butchery, Gathering, Cooking,
             Weaponcrafting, Armorcrafting, Constructing, Farming, Process)
}
