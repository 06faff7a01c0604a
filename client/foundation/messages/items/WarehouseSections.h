#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/items/Warehouse.h"
#include "net/Pair.h"

namespace Messages {

struct MakeSection {
    std::string EntityId;
    Point2 Tile;
    std::string SectionName;
    REFLECTED_MESSAGE(3686)
};

struct RemoveSection {
    std::string EntityId;
    Point2 Tile;
    std::string SectionName;
    REFLECTED_MESSAGE(3687)
};

struct RenameWarehouseSection {
    std::string EntityId;
    Point2 Tile;
    std::string SectionName;
    std::string NewName;
    REFLECTED_MESSAGE(3696)
};

struct SetSectionOrder {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> SectionOrder;
    REFLECTED_MESSAGE(3688)
};

struct SetSectionItemOrder {
    std::string EntityId;
    Point2 Tile;
    std::string SectionName;
    std::vector<std::string> ItemOrder;
    REFLECTED_MESSAGE(3689)
};

// One of three changes: a section was added, removed or given a new name in place of its old one.
struct SectionUpdated {
    std::string EntityId;
    Point2 Tile;
    std::optional<InventorySectionInfos> Added;
    std::optional<std::string> Removed;
    std::optional<Pair<std::string, std::string>> Renamed;
    REFLECTED_MESSAGE(5298430)
};
}
