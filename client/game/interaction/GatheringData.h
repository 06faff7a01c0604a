#pragma once

#include <memory>
#include <string>
#include <vector>

#include "items/ItemData.h"
#include "messages/items/Collectible.h"

namespace InteractionData {

// One resource that the target yields, and the tool that the player would take for it. Menus and the waiting list share
// it; the server's news change it in place.
struct GatheringData : Messages::Generator {
    using ItemData = Logic::Item::ItemData;

    bool IsCritical = false;        // a rare find
    bool IsValid = true;            // the server still names it
    int BestPerformance = 0;        // how good the tool is; 0 when none will do
    Logic::Item::ItemPtr BestTool;  // the best of those that won't do, then; null for none

    void Set(const Messages::Generator& generator, bool isCritical);
    bool IsAvailableForGathering() const { return Enabled && BestPerformance > 0; }

    // What is worn goes first, then what isn't locked, then the best. Bare hands are one of the tools.
    void FindBestTool(const Logic::Item::ItemDataList& tools);
    std::string CanGateringWithThisTool(const ItemData* tool) const;  // by which of its tags; empty when it won't do
};
using GatheringDataPtr = std::shared_ptr<GatheringData>;
}
