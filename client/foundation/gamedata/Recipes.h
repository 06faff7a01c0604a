/*
 * Describes what can be made, as a table of recipes by id. A recipe asks for tools and a workbench
 * by tag and has a list of slots, and each slot says how many items it takes, by which tags or
 * materials, and where these come from.
 */
#pragma once

#include "gamedata/Sources.h"

namespace Yaml {

struct RecipeSlot {
    std::string slot_id;
    Gettext slot_name;
    int count_min = 0;
    int count_max = 0;
    engine::OrderedMap<std::string, int> required_tags;  // tags and materials with their lowest level
    engine::OrderedMap<std::string, int> required_materials;
    std::vector<SlotSourceInfo> source_info;
    REFLECTED
};

struct Recipe {
    Shared::Item::CraftType type{};
    Gettext name;
    Gettext description;
    int count = 0;
    std::string category;
    std::string subcategory;
    std::string icon;
    int min_level = 0;
    int max_level = 0;
    int duration_wait = 0;
    bool entrusts = false;
    engine::OrderedMap<std::string, int> tool_tags;
    engine::OrderedMap<std::string, int> workbench_tags;
    std::vector<RecipeSlot> slots;
    std::string prototype_id;  // of what is made
    float add_color_rate = 0;  // for recipes that change an item
    std::string season;
    REFLECTED
};

// A row got from here keeps the whole table alive.
struct RecipeDict : SingletonDict<std::string, Recipe> {
    REFLECTED
};
}
