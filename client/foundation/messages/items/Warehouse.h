#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/items/Inventory.h"
#include "messages/items/Item.h"

namespace Messages {

// One of the named sections of a warehouse.
struct InventorySectionInfos {
    std::string SectionName;
    std::int32_t UsedSize = 0;
    std::int32_t MaxSize = 0;
    REFLECTED
};

struct GetWarehouse {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3683)
};

struct Warehouse {
    std::string EntityId;
    std::vector<InventorySectionInfos> SectionInfos;
    REFLECTED_MESSAGE(3684)
};

struct GetSectionItems {
    std::string EntityId;
    Point2 Tile;
    std::string SectionName;
    REFLECTED_MESSAGE(3692)
};

struct SectionItems {
    std::vector<Item> Items;
    std::vector<std::string> ItemOrder;
    REFLECTED_MESSAGE(3693)
};

// A change to the items of one section. Without an order the old one stays.
struct WarehouseUpdated {
    std::string EntityId;
    std::vector<Item> Items;
    std::vector<std::string> RemovedItemIds;
    std::optional<std::vector<std::string>> ItemOrder;
    std::optional<Messages::ProtectedItems> ProtectedItems;
    std::string SectionName;
    std::int32_t UsedSize = 0;
    std::int32_t MaxSize = 0;
    REFLECTED_MESSAGE(114)
};

struct AddItemsToWarehouse {
    std::string EntityId;
    Point2 Tile;
    std::string SectionName;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(3690)
};

struct PopItemsFromWarehouse {
    std::string EntityId;
    Point2 Tile;
    std::string SectionName;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(3691)
};

struct MoveItemsInWarehouse {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> ItemIds;
    std::string SourceSectionName;
    std::string TargetSectionName;
    REFLECTED_MESSAGE(3685)
};
}
