#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "messages/items/PropKey.h"
#include "net/ServerText.h"
#include "shared/Ability.h"
#include "shared/Item.h"
#include "shared/Skill.h"

namespace Messages {

// The skill and the ability behind the result of a craft or of gathering.
struct ActionInfo {
    std::int32_t ActionLevel = 0;
    std::int32_t PotentialLevel = 0;
    Shared::Skill::Category RelatedCategory = Shared::Skill::Category::Invalid;
    float SuccessRatio = 0;
    Shared::Ability::Derived RelatedAbility = Shared::Ability::Derived::Invalid;
    REFLECTED
};

// `Materials` names the items in each slot of the recipe. Without a workbench it is crafted by hand.
struct Craft {
    std::string RecipeId;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    std::optional<std::string> ToolItemId;
    std::optional<PropKey> Workbench;
    REFLECTED_MESSAGE(6)
};

struct EstimateCraft {
    std::string RecipeId;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    std::optional<std::string> ToolItemId;
    std::optional<PropKey> Workbench;
    REFLECTED_MESSAGE(7)
};

// What a craft would yield. `Durability` is the expected one and its maximum.
struct CraftEstimation {
    std::string PrototypeId;
    std::int32_t Level = 0;
    OptionalServerText Name;
    engine::Vec2 Durability;
    engine::OrderedMap<std::string, std::int32_t> Tags;
    std::int32_t UnrevealedRareTagCount = 0;
    std::int32_t ModifiableCount = 0;
    float SuccessRate = 0;
    REFLECTED_MESSAGE(8)
};

struct Crafted {
    Shared::Item::Result Result = Shared::Item::Result::Invalid;
    Messages::ActionInfo ActionInfo;
    std::vector<Item> Items;
    REFLECTED_MESSAGE(122)
};

// The workbench goes on crafting by itself for some seconds.
struct CraftStartedOnWorkbench {
    std::string EntityId;
    float Duration = 0;
    REFLECTED_MESSAGE(66)
};

struct CraftFailed {
    REFLECTED_MESSAGE(121)
};
}
