/*
 * Lists the fields of recipes and their slots for reflection, the slot before the recipe that has
 * a slots field.
 */
#include "gamedata/Recipes.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(RecipeSlot, slot_id, slot_name, count_min, count_max, required_tags, required_materials, source_info)
REFLECT(Recipe, type, name, description, count, category, subcategory, icon, min_level, max_level, duration_wait,
        entrusts, tool_tags, workbench_tags, slots, prototype_id, add_color_rate, season)
REFLECT_MAP(RecipeDict)
}
