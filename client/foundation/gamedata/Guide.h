/*
 * Declares the plain records of the guide: advice and titles lie in ordered maps under string
 * keys, while the categories form a list in which each holds its own subcategories. An advice
 * refers to its category, subcategory and reward title by plain strings, and nothing here resolves
 * or checks them.
 */
#pragma once

#include <optional>

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Ability.h"
#include "shared/Skill.h"

// What the learning guide advises the player to reach, and the titles that reward it.
namespace Yaml {

struct Title {
    Gettext name;
    Gettext description;
    engine::OrderedMap<Shared::Ability::Basic, int> abilities;
    engine::OrderedMap<std::string, float> modifiers;
    REFLECTED
};

struct TitleYaml : engine::OrderedMap<std::string, Title> {
    REFLECTED
};

struct SkillAdvice {
    std::string sub_id;
    std::string skill_id;
    int level = 0;
    REFLECTED
};

struct RewardItem {
    std::string prototype_id;
    int level = 0;
    int count = 0;
    REFLECTED
};

struct RequiredSkill {
    // The braces set the enumeration to zero; without them a fresh record would hold an
    // indeterminate value.
    Shared::Skill::Category skill_category{};
    int level = 0;
    REFLECTED
};

struct Advice {
    Gettext name;
    Gettext description;
    engine::OrderedMap<Shared::Skill::Category, int> category_levels;
    std::vector<SkillAdvice> skills;
    int difficulty = 0;
    int cooperation = 0;
    bool recommended = false;
    std::string category;
    std::string subcategory;
    std::string reward_title_id;
    Gettext reward_items_name;
    std::vector<RewardItem> reward_items;
    // Empty when the advice asks for no skill, which differs from a skill asked for at level 0.
    // Test it before reading the level.
    std::optional<RequiredSkill> required_skill;
    std::vector<Gettext> hints;
    REFLECTED
};

struct AdviceYaml : engine::OrderedMap<std::string, Advice> {
    REFLECTED
};

struct AdviceSubCategory {
    std::string id;
    Gettext name;
    REFLECTED
};

struct AdviceCategory {
    std::string id;
    Gettext name;
    std::string icon;
    std::vector<AdviceSubCategory> subcategories;
    REFLECTED
};

struct AdviceCategoriesYaml {
    std::vector<AdviceCategory> categories;
    REFLECTED
};
}
