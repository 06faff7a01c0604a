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

    // What the records of recipes and blueprints say alike of their slots.
    template <class Record>
    void Read(const Record& record) {
        Id = record.slot_id;
        Name = record.slot_name;
        AllowedTags = OrTagFilter(record.required_tags);
        AllowedMaterials = OrTagFilter(record.required_materials);
        RequiredLevel = OrTagFilter::GetLevelFromFirstTag(AllowedTags, AllowedMaterials);
        SlotSourceInfos = record.source_info;
    }

    // Broken things and those that the player wears never do. With `ignoreSubReason` the levels don't matter.
    virtual bool IsSuitableItem(const ItemData& item, bool ignoreSubReason) const;
};
}
