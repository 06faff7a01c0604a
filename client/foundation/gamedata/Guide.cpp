/*
 * Lists, by name, the fields of the guide's records for reflection, so a field renamed in the
 * header has to be renamed here too. The types derived from a map add no fields of their own and
 * use REFLECT_MAP.
 */
#include "gamedata/Guide.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Title, name, description, abilities, modifiers)
REFLECT_MAP(TitleYaml)
REFLECT(SkillAdvice, sub_id, skill_id, level)
REFLECT(RewardItem, prototype_id, level, count)
REFLECT(RequiredSkill, skill_category, level)
REFLECT(Advice, name, description, category_levels, skills, difficulty, cooperation, recommended, category, subcategory,
        reward_title_id, reward_items_name, reward_items, required_skill, hints)
REFLECT_MAP(AdviceYaml)
REFLECT(AdviceSubCategory, id, name)
REFLECT(AdviceCategory, id, name, icon, subcategories)
REFLECT(AdviceCategoriesYaml, categories)
}
