#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Gauge.h"
#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"

namespace Messages {

// A craft that runs on a workbench. `SkipCost` is the price in gems of finishing it at once, which falls with time.
struct Crafting {
    std::string Id;
    std::string RecipeId;
    double Since = 0;
    float Duration = 0;
    GaugePtr SkipCost;
    REFLECTED
};

// A finished craft whose items wait on the workbench.
struct CraftedResult {
    std::string Id;
    std::vector<Item> Items;
    REFLECTED
};

struct Workbench {
    std::string EntityId;
    std::uint32_t Capacity = 0;
    std::vector<Crafting> Craftings;
    std::vector<CraftedResult> Crafteds;
    REFLECTED_MESSAGE(3000)
};

struct GetWorkbench {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2025)
};

struct CancelCrafting {
    std::string EntityId;
    Point2 Tile;
    std::string CraftingId;
    REFLECTED_MESSAGE(2023)
};

// Pays for a running craft to be finished at once.
struct SkipEntrustedCraft {
    std::string EntityId;
    Point2 Tile;
    std::string CraftingId;
    REFLECTED_MESSAGE(7498153)
};
}
