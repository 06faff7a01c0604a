#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Gauge.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/progression/Skill.h"
#include "shared/Skill.h"

namespace Messages {

// The levels learned of a base skill and its sub-skills, by their ids. What is not listed is at level 0.
struct SkillBundle {
    Shared::Skill::Category Category = Shared::Skill::Category::Invalid;
    std::string SkillId;
    engine::OrderedMap<std::string, std::int32_t> Levels;
    REFLECTED
};

// What shortens the research of a category.
struct SkillCategoryResearchTime {
    float DefaultNeededTime = 0;
    std::optional<std::string> ReduceStatusEffectId;
    float ReduceRate = 0;  // the part of the whole time that is saved
    double ReduceUntil = 0;
    REFLECTED
};

struct SkillCategoryResearching {
    std::optional<double> StartedAt;
    std::optional<double> EndsAt;
    std::optional<float> SavedTime;  // seconds that experience has saved
    OptionalGaugePtr SkipCost;       // gems for finishing at once
    REFLECTED
};

struct SkillCategory {
    std::int32_t Level = 0;
    std::int32_t Exp = 0;
    std::optional<SkillCategoryResearchTime> ResearchTime;
    std::optional<SkillCategoryResearching> Researching;
    REFLECTED
};

struct GetSkills {
    REFLECTED_MESSAGE(2047)
};

// Everything about the player's skills.
struct Skills {
    std::vector<SkillBundle> SkillList;
    std::int32_t SkillPoint = 0;  // all of them, the spent ones included
    engine::OrderedMap<Shared::Skill::Category, SkillCategory> Categories;
    std::int32_t UntrainedCount = 0;  // today
    std::vector<Skill> AdvisedSkills;
    engine::OrderedMap<Shared::Skill::Category, std::int32_t> AdvisedSkillCategories;
    REFLECTED_MESSAGE(123)
};

// A category gained experience, or seconds of its research were saved.
struct SkillCategoryExperienced {
    Shared::Skill::Category Category = Shared::Skill::Category::Invalid;
    std::int32_t Exp = 0;
    double ResearchReducedTime = 0;
    REFLECTED_MESSAGE(3644)
};
}
