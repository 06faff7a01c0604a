#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/items/Craft.h"
#include "messages/items/Item.h"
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

// Asks for the kinds of objects to gather from, with an empty list, and answers with their ids and names. For
// developers.
struct Tool_Collectibles {
    std::vector<Pair<std::string, OptionalServerText>> Collectibles;
    REFLECTED_MESSAGE(328)
};

// Gathers without an object. `CollectibleId` is its kind and level: "id:level". For developers.
struct Tool_Collect {
    std::string CollectibleId;
    std::string GeneratorId;
    REFLECTED_MESSAGE(330)
};
}
