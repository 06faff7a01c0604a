#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/items/PropKey.h"
#include "shared/Faction.h"

namespace Messages {

// Which items a delivery point takes: those that meet every condition that is set.
struct ItemTodoCondition {
    std::optional<std::string> TagId;
    std::optional<std::string> PrototypeId;
    std::optional<std::string> CollectibleId;
    std::optional<std::string> GeneratorId;
    std::int32_t ItemLevel = 0;  // at least
    REFLECTED
};

struct GetFactionDeliveryCondition {
    PropKey Target;
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    REFLECTED_MESSAGE(3612)
};

struct FactionDeliveryCondition {
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    ItemTodoCondition Condition;
    std::int32_t Count = 0;
    REFLECTED_MESSAGE(3613)
};

struct DeliverItems {
    std::string EntityId;
    Point2 Tile;
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(3614)
};
}
