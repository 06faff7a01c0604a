#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/progression/Skill.h"
#include "shared/Skill.h"

namespace Messages {

// The learning guide: each of its goals earns a title, whose id stands for the goal.

struct GetAdvisorTargets {
    REFLECTED_MESSAGE(3708)
};

struct AdvisorTargets {
    engine::OrderedMap<std::string, float> Titles;  // how much of each is achieved, from 0 to 1
    std::vector<std::string> RemainingRewards;      // the titles whose reward waits
    REFLECTED_MESSAGE(3709)
};

struct ReceiveAdvisorReward {
    std::string TitleId;
    REFLECTED_MESSAGE(3908)
};

struct GetTargetTitle {
    REFLECTED_MESSAGE(3906)
};

// The goal that the player is after, if any.
struct TargetTitle {
    std::optional<std::string> TitleId;
    REFLECTED_MESSAGE(3907)
};

struct SelectTargetTitle {
    std::string TitleId;
    REFLECTED_MESSAGE(3900)
};

struct CancelTargetTitle {
    REFLECTED_MESSAGE(3901)
};

// Nobody sends or handles the advisor's points.

struct AdvisorRewardPoint {
    std::int32_t Point = 0;
    REFLECTED_MESSAGE(3902)
};

struct GetSkillAdvisorPoint {
    Messages::Skill Skill;
    REFLECTED_MESSAGE(3903)
};

struct GetSkillCategoryAdvisorPoint {
    Shared::Skill::Category SkillCategory = Shared::Skill::Category::Invalid;
    REFLECTED_MESSAGE(3904)
};

struct ReceiveAdvisorPoint {
    std::optional<std::vector<Skill>> Skills;
    std::optional<std::vector<Shared::Skill::Category>> SkillCategories;
    REFLECTED_MESSAGE(3905)
};
}
