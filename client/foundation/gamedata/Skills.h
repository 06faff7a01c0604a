#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Ability.h"
#include "shared/Skill.h"

namespace Yaml {

// One level of a skill.
struct Skill {
    Shared::Skill::Category category{};
    int category_level = 0;
    Gettext name;
    std::string icon;
    Gettext description;
    Gettext subcategory;
    bool untrain_disabled = false;
    int skill_point = 0;
    int render_priority = 0;
    std::vector<std::string> rewards;  // ids of the reward document
    REFLECTED
};

// The levels of each skill, by its bundle and its own id.
struct SkillYaml
    : engine::OrderedMap<Shared::Skill::Category,
                         engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::vector<Skill>>>> {
    REFLECTED
};

// By level: the experience for the next one, and the seconds that its research takes.
struct SkillCategory {
    engine::OrderedMap<int, int> exp_needed;
    engine::OrderedMap<int, int> research_times;
    REFLECTED
};

struct SkillCategoryYaml : SingletonDict<Shared::Skill::Category, SkillCategory> {
    REFLECTED
};

struct SkillModifier {
    std::string icon;
    std::string reduce_type;  // "sum" for those that add up
    Gettext description;
    Gettext name;
    Shared::Ability::IncreaseType increase_type{};
    Shared::Ability::ApplyType apply_type{};
    bool inverse = false;
    REFLECTED
};

struct SkillModifierYaml : SingletonDict<std::string, SkillModifier> {
    REFLECTED
};

// What a level of a skill unlocks. Which of the fields count depends on the type.
struct Reward {
    Shared::Skill::RewardType type{};
    std::string category;
    int category_level = 0;
    Gettext name;
    std::vector<std::string> recipe_ids;
    std::vector<std::string> blueprint_ids;
    engine::OrderedMap<std::string, float> modifiers;
    std::vector<std::string> tags;
    std::string modifier;
    float value = 0;
    std::string seed_id;
    engine::OrderedMap<std::string, float> action_policies;
    std::vector<std::string> action_sets;
    std::vector<int> entity_types;
    REFLECTED
};

struct RewardYaml : engine::OrderedMap<std::string, Reward> {
    REFLECTED
};
}
