#pragma once

#include <string>
#include <vector>

#include "gamedata/Sources.h"
#include "items/TagFilter.h"

namespace Logic::Item {

struct ItemData;

// One kind of material that a recipe or a blueprint asks for.
struct ItemSlot {
    std::string Id;
    std::string Name;
    int Count = 0;
    int RequiredLevel = 0;
    OrTagFilter AllowedTags;
    OrTagFilter AllowedMaterials;
    std::vector<Yaml::SlotSourceInfo> SlotSourceInfos;  // where such things come from

    virtual ~ItemSlot() = default;

    // Broken things and those that the player wears never do. With `ignoreSubReason` the levels don't matter.
    virtual bool IsSuitableItem(const ItemData& item, bool ignoreSubReason) const;
};
}
