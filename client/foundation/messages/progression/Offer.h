#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/progression/Skill.h"
#include "net/Pair.h"
#include "net/ServerText.h"
#include "shared/Etc.h"
#include "shared/Guide.h"
#include "shared/Skill.h"

namespace Messages {

// What an offer of the advisor asks for in the end.

struct HuntGoal {
    std::int32_t TargetEntityType = 0;
    std::string SkillRewardId;
    OptionalServerText ActionName;
    std::int32_t RequiredCount = 0;
    REFLECTED_MESSAGE(2513)
};

struct CraftGoal {
    std::string RecipeId;
    Shared::Skill::Category Category = Shared::Skill::Category::Invalid;
    REFLECTED_MESSAGE(3510)
};

struct BuildGoal {
    std::string BlueprintId;
    Shared::Skill::Category Category = Shared::Skill::Category::Invalid;
    REFLECTED_MESSAGE(3511)
};

struct SkillGoal {
    Messages::Skill Skill;
    float Progress = 0;
    REFLECTED_MESSAGE(3512)
};

// The next step towards the goal.

struct CraftTodo {
    std::string RecipeId;
    REFLECTED_MESSAGE(3520)
};

struct BuildTodo {
    std::string BlueprintId;
    REFLECTED_MESSAGE(3521)
};

struct LearnSkillTodo {
    Messages::Skill Skill;
    REFLECTED_MESSAGE(3522)
};

struct GetSlotItemTodo {
    std::string SlotId;
    OptionalServerText SlotName;
    engine::OrderedMap<std::string, std::int32_t> RequiredTags;
    engine::OrderedMap<std::string, std::int32_t> RequiredMaterials;
    std::int32_t Count = 0;
    REFLECTED_MESSAGE(3523)
};

struct GetToolTodo {
    engine::OrderedMap<std::string, std::int32_t> RequiredTags;
    REFLECTED_MESSAGE(3524)
};

struct UseActionTodo {
    std::int32_t TargetEntityType = 0;
    std::int32_t Count = 0;
    std::int32_t RequiredCount = 0;
    std::string SkillRewardId;
    OptionalServerText ActionName;
    REFLECTED_MESSAGE(3526)
};

// An offer of the advisor.
struct TodoTemplate {
    Shared::Guide::TemplateType Type = Shared::Guide::TemplateType::Invalid;
    std::variant<std::monostate, HuntGoal, CraftGoal, BuildGoal, SkillGoal> Goal;
    std::variant<std::monostate, CraftTodo, BuildTodo, LearnSkillTodo, GetSlotItemTodo, GetToolTodo, UseActionTodo>
        CurrentTodo;
    std::int32_t Progress = 0;
    Shared::Etc::Difficulty Difficulty = Shared::Etc::Difficulty::Invalid;
    std::int32_t Point = 0;
    bool Monitoring = false;
    REFLECTED
};

// Offers reach the client only as the effect of a reward. Nobody sends or handles what follows.

struct GetOffers {
    REFLECTED_MESSAGE(3498)
};

struct Offers {
    std::optional<std::string> TargetTitleId;
    Pair<std::int32_t, std::int32_t> Progress;
    engine::OrderedMap<Shared::Guide::OfferType, TodoTemplate> _Offers;
    REFLECTED_MESSAGE(3499)
};

struct UpdateOffer {
    Shared::Guide::OfferType OfferType = Shared::Guide::OfferType::Invalid;
    TodoTemplate Offer;
    REFLECTED_MESSAGE(3500)
};

struct OfferCompleted {
    Shared::Guide::OfferType OfferType = Shared::Guide::OfferType::Invalid;
    TodoTemplate Offer;
    std::optional<TodoTemplate> NewOffer;
    REFLECTED_MESSAGE(3501)
};

struct ReissueOffer {
    Shared::Guide::OfferType OfferType = Shared::Guide::OfferType::Invalid;
    REFLECTED_MESSAGE(3502)
};

struct MonitorOffer {
    Shared::Guide::OfferType OfferType = Shared::Guide::OfferType::Invalid;
    bool Monitoring = false;
    REFLECTED_MESSAGE(3504)
};

struct UpdateAdvisorProgress {
    Pair<std::int32_t, std::int32_t> Progress;
    REFLECTED_MESSAGE(3505)
};

struct Todo {
    REFLECTED
};

struct TodoGoal {
    REFLECTED
};
}
