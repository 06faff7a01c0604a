#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "messages/items/PropKey.h"
#include "messages/items/Wallet.h"

namespace Messages {

// Items that the server keeps from being spent or dropped. Pushed whole when it changes.
struct ProtectedItems {
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(235489)
};

struct InventoryItems {
    std::string EntityId;
    std::vector<Item> Items;
    REFLECTED_MESSAGE(107)
};

// What is to know of an inventory besides its items.
struct InventoryInfos {
    std::string EntityId;
    std::int32_t MaxSize = 0;
    std::vector<std::string> LockedItemIds;
    std::vector<std::string> ItemOrder;
    Messages::ProtectedItems ProtectedItems;
    REFLECTED_MESSAGE(109)
};

// All of one inventory: the player's bag, a building's storage or, inside PetInventory, a pet's bag.
struct Inventory {
    std::string EntityId;
    Messages::InventoryItems InventoryItems;
    Messages::InventoryInfos InventoryInfos;
    std::optional<Messages::Wallet> Wallet;
    REFLECTED_MESSAGE(110)
};

struct PetInventory {
    Inventory Inven;
    REFLECTED_MESSAGE(574978)
};

// A change to an inventory. Without an order the old one stays.
struct InventoryUpdated {
    std::string EntityId;
    std::vector<Item> Items;
    std::vector<std::string> RemovedItemIds;
    std::optional<std::vector<std::string>> ItemOrder;
    std::optional<Messages::ProtectedItems> ProtectedItems;
    REFLECTED_MESSAGE(113)
};

struct GetInventory {
    std::optional<PropKey> Target;
    REFLECTED_MESSAGE(2010)
};

struct GetInventoryInfos {
    std::optional<PropKey> Target;
    REFLECTED_MESSAGE(108)
};

struct GetInventoryItems {
    std::optional<PropKey> Target;
    REFLECTED_MESSAGE(106)
};

struct GetPetInventory {
    std::string EntityId;
    REFLECTED_MESSAGE(49823)
};

// Reports the order after sorting. Without a building it is the player's own bag.
struct InventoryOrder {
    std::optional<PropKey> TargetArtifact;
    std::vector<std::string> ItemOrder;
    REFLECTED_MESSAGE(15)
};
}
