#pragma once

#include <cstdint>
#include <string>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"

// The inner walls, doors and furniture of a modular house, by their place in it.
namespace Messages {

struct GetAddOns {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2437)
};

struct AddOns {
    engine::OrderedMap<std::int32_t, Item> _AddOns;
    REFLECTED_MESSAGE(2438)
};

// Item ids: all add-ons as they shall be, and as they were shown before.
struct PlaceAddOns {
    std::string EntityId;
    Point2 Tile;
    engine::OrderedMap<std::int32_t, std::string> AddOnPlacements;
    engine::OrderedMap<std::int32_t, std::string> PrevAddOnPlacements;
    REFLECTED_MESSAGE(2436)
};
}
