#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/PropKey.h"
#include "net/ServerText.h"

namespace Messages {

// Throws items away: out of a building, one of its sections or a pet, and with none of them out of the player's bag.
struct DumpItems {
    std::optional<PropKey> SourceProp;
    std::optional<std::string> SourcePetEntityId;
    std::optional<std::string> SectionName;
    std::vector<std::string> ItemIds;
    std::optional<Point2> Tile;
    REFLECTED_MESSAGE(16)
};

// Items that fell apart, by id.
struct ItemExpired {
    engine::OrderedMap<std::string, OptionalServerText> ItemNames;
    REFLECTED_MESSAGE(3714)
};

// Asks how many items would vanish if the player left the island.
struct CheckUnstableItem {
    REFLECTED_MESSAGE(1590123)
};

struct ResultCheckUnstableItem {
    bool Result = false;
    std::int32_t TotalUnstableCount = 0;
    REFLECTED_MESSAGE(5197836)
};
}
