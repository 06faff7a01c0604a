#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Craft.h"
#include "messages/items/Item.h"
#include "messages/progression/Skill.h"
#include "net/Pair.h"
#include "net/ServerText.h"
#include "shared/Item.h"

namespace Messages {

struct Collect {
    std::string EntityId;
    Point2 Tile;
    std::string GeneratorId;
    std::int32_t Level = 0;
    std::string ToolItemId;
    REFLECTED_MESSAGE(2026)
};

struct Collected {
    Messages::Item Item;
    Shared::Item::Result Result = Shared::Item::Result::Invalid;
    Messages::ActionInfo ActionInfo;
    bool RanOut = false;
    REFLECTED_MESSAGE(104)
};

// The player has no tool for it: the recipes of such tools, what skill each needs, and the tags that would do.
struct ToolNeeded {
    std::vector<std::string> RecipeIds;
    engine::OrderedMap<std::string, Skill> Skills;
    OptionalServerText TagNames;
    engine::OrderedMap<std::string, std::int32_t> Tags;
    REFLECTED_MESSAGE(3647)
};

// For developers: an empty list asks for the kinds of objects to gather from, the answer holds their ids and names.
struct Tool_Collectibles {
    std::vector<Pair<std::string, OptionalServerText>> Collectibles;
    REFLECTED_MESSAGE(328)
};

// For developers: gathers without an object. `CollectibleId` is its kind and level, "id:level".
struct Tool_Collect {
    std::string CollectibleId;
    std::string GeneratorId;
    REFLECTED_MESSAGE(330)
};
}
