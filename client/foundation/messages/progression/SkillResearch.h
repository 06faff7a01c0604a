#pragma once

#include <optional>

#include "engine/types/Reflected.h"
#include "shared/Skill.h"

namespace Messages {

// Begins to research a category. One that is being researched is paid off first.
struct ResearchSkillCategory {
    Shared::Skill::Category Category = Shared::Skill::Category::Invalid;
    std::optional<Shared::Skill::Category> SkipCategory;
    REFLECTED_MESSAGE(2446)
};

// Pays to finish a research at once.
struct SkipSkillCategoryResearch {
    Shared::Skill::Category SkillCategory = Shared::Skill::Category::Invalid;
    REFLECTED_MESSAGE(3643)
};

struct CancelSkillCategoryResearch {
    Shared::Skill::Category SkillCategory = Shared::Skill::Category::Invalid;
    REFLECTED_MESSAGE(36431)
};

// Nobody sends it: the price stands in `Skills`.
struct GetSkipResearchCost {
    Shared::Skill::Category SkillCategory = Shared::Skill::Category::Invalid;
    REFLECTED_MESSAGE(3642)
};
}
