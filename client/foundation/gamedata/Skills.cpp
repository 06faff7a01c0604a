/*
 * Lists the fields of the skill tables for the reflection. A skill level names its rewards by id,
 * and the reward table, keyed by string, holds what they unlock.
 */
#include "gamedata/Skills.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Skill, category, category_level, name, icon, description, subcategory, untrain_disabled, skill_point,
        render_priority, rewards)
REFLECT_MAP(SkillYaml)
REFLECT(SkillCategory, exp_needed, research_times)
REFLECT_MAP(SkillCategoryYaml)
REFLECT(SkillModifier, icon, reduce_type, description, name, increase_type, apply_type, inverse)
REFLECT_MAP(SkillModifierYaml)
REFLECT(Reward, type, category, category_level, name, recipe_ids, blueprint_ids, modifiers, tags, modifier, value,
        seed_id, action_policies, action_sets, entity_types)
REFLECT_MAP(RewardYaml)
}
