#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "gamedata/InteractionVerbs.h"
#include "messages/items/Collectible.h"
#include "messages/items/Item.h"
#include "messages/items/Workbench.h"
#include "net/ServerText.h"

namespace Messages {

// Asks what the player can do with a thing in the world.
struct Touch {
    std::string EntityId;
    Point2 Tile;
    std::uint16_t EntityType = 0;
    REFLECTED_MESSAGE(2021)
};

// A thing with items to take out.
struct Dispenser {
    std::string EntityId;
    std::vector<Item> Items;
    REFLECTED
};

struct Secured {
    std::string EntityId;
    std::string OwnerId;
    REFLECTED
};

// A thing that waits for a number of items, each with one of the tags.
struct ReactingProp {
    std::string EntityId;
    std::optional<std::vector<std::string>> RequiredTags;
    std::int32_t Count = 0;
    InteractionData::Interaction Interaction = InteractionData::Interaction::Invalid;
    REFLECTED
};

// The touched thing, with the codes of the verbs for its menu: usable ones, greyed ones and those that need rights.
struct Touched {
    std::string EntityId;
    OptionalServerText EntityName;
    std::string PrototypeId;
    std::int32_t Level = 0;
    std::vector<std::int32_t> Interactions;
    std::vector<std::int32_t> DisabledInteractions;
    std::vector<std::int32_t> AccessDeniedInteractions;
    Messages::Collectible Collectible;
    std::optional<Messages::Workbench> Workbench;
    std::optional<Messages::Dispenser> Dispenser;
    std::optional<Messages::Secured> Secured;
    std::optional<Messages::ReactingProp> ReactingProp;
    REFLECTED_MESSAGE(2020)
};
}
