/*
 * Declares the requests to repair an item or a building, and to ask what an immediate repair
 * costs.
 */
#pragma once

#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Without kits the repair is paid in gems.
struct RepairItem {
    std::string ItemId;
    std::vector<std::string> KitItemIds;
    REFLECTED_MESSAGE(3717)
};

// A building is named by entity id and tile together, an item by its id alone.
struct RepairArtifact {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> KitItemIds;
    REFLECTED_MESSAGE(2055)
};

struct GetRepairImmediateCost {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(417980)
};
}
