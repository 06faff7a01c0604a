/*
 * Declares the messages for sending items through warpholes. A player activates a receiver, asks
 * which receivers there are, and sends items to a destination made up of region, tile and entity.
 * What has been sent is then seen as a list of items under way and a list of items received.
 * Requests made at a building start with its `EntityId` and `Tile`.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "messages/world/Region.h"

// Warpholes that carry items to a receiver on another island.
namespace Messages {

// Asks whether a player can pass through a warphole.
struct IsWarpholeAvailable {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3021)
};

struct ActivateCargoReceiver {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3811)
};

struct GetCargoReceivers {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3812)
};

struct CargoReceiver {
    // The type is qualified because the field has the same name, which would otherwise change what
    // `Region` means inside the struct.
    Messages::Region Region;
    Point2 Tile;
    std::string EntityId;
    std::int32_t UsingSize = 0;
    std::int32_t MaxSize = 0;
    REFLECTED_MESSAGE(103495712)
};

struct CargoReceivers {
    // Either receiver can be absent, so test both before reading them.
    std::optional<CargoReceiver> PrivateReceiver;
    std::optional<CargoReceiver> ClanReceiver;
    std::int32_t CostPerSize = 0;
    REFLECTED_MESSAGE(3813)
};

// Has no message number of its own and travels inside `SendCargo`. It holds only the region's id,
// where `CargoReceiver` holds the whole `Region`.
struct CargoDestination {
    std::string RegionId;
    Point2 Tile;
    std::string EntityId;
    REFLECTED
};

struct SendCargo {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> ItemIds;
    CargoDestination Destination;
    REFLECTED_MESSAGE(3814)
};

struct GetReceivedItems {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3809)
};

// An item on its way.
struct ReceivingItem {
    double WarpStartsAt = 0;
    double ReceivingAt = 0;
    Messages::Item Item;
    REFLECTED
};

struct ReceivedItems {
    std::vector<ReceivingItem> ReceivingItems;
    // These are plain items without times, unlike the entries of `ReceivingItems`.
    std::vector<Item> _ReceivedItems;
    std::int32_t UsingSize = 0;
    std::int32_t MaxSize = 0;
    REFLECTED_MESSAGE(3810)
};
}
