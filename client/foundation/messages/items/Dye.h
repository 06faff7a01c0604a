/*
 * Declares the requests to dye or bleach one colour channel of an item, each with a twin that asks
 * for an estimate. All four carry the same fields, so the message number alone tells them apart:
 * 3666 dyes, while 3668 only estimates.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/PropKey.h"
#include "shared/Item.h"

namespace Messages {

// Colours one channel of an item. `Materials` names the items in each slot of the recipe.
struct Dye {
    // Starts as Invalid, so the sender has to choose a channel.
    Shared::Item::ColorChannel Channel = Shared::Item::ColorChannel::Invalid;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    std::optional<std::string> ToolItemId;
    // May be absent, as may the tool.
    std::optional<PropKey> Workbench;
    REFLECTED_MESSAGE(3666)
};

struct EstimateDye {
    Shared::Item::ColorChannel Channel = Shared::Item::ColorChannel::Invalid;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    std::optional<std::string> ToolItemId;
    std::optional<PropKey> Workbench;
    REFLECTED_MESSAGE(3668)
};

// Takes the colour out of one channel of an item.
struct Bleach {
    Shared::Item::ColorChannel Channel = Shared::Item::ColorChannel::Invalid;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    std::optional<std::string> ToolItemId;
    std::optional<PropKey> Workbench;
    REFLECTED_MESSAGE(3669)
};

// Mirrors Bleach field for field; a field added to one is needed in the other too, or the estimate
// no longer describes the same job.
struct EstimateBleach {
    Shared::Item::ColorChannel Channel = Shared::Item::ColorChannel::Invalid;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    std::optional<std::string> ToolItemId;
    std::optional<PropKey> Workbench;
    REFLECTED_MESSAGE(3670)
};
}
