/*
 * Matches an item's tags and materials to a slot once its condition and use permit.
 */
#include "items/ItemSlot.h"

#include "items/ItemData.h"

namespace Logic::Item {

bool ItemSlot::IsSuitableItem(const ItemData& item, bool ignoreSubReason) const {
    return !item.IsDestroyed() && !item.IsEquipments &&
           item.HasTagsAndMaterials(AllowedTags, AllowedMaterials, ignoreSubReason);
}
}
