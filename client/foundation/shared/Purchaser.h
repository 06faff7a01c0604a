/*
 * Numbers what the shop sells, the tabs that show it, the marks on it and the tiers of emotions.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Purchaser {

enum class CommodityType {
    Invalid = -1,
    Coin = 0,
    Gem = 1,
    Package = 2,
    Periodic = 3,
    RandomItemBox = 4,
    RandomEmotionBox = 5,
    RandomBoxBundle = 6,
    Item = 7,
    PlayerSlot = 8,
    EquipSlot = 9,
    EquipSlotBundle = 10,
};
REFLECTED_ENUM(CommodityType)

// The tabs of the shop.
enum class UICategory {
    Invalid = -1,
    Coin = 0,
    Gem = 1,
    Package = 2,
    Pet = 3,
    // 4 as a tab but 7 as a `CommodityType`: the two enums share names, not numbers, so one can't
    // be cast to the other.
    Item = 4,
    Random = 5,
    Mileage = 6,
    Coupon = 7,
};
REFLECTED_ENUM(UICategory)

// What marks a commodity, as a set of flags.
enum class Tags { None = 0, Recommended = 1, Discounted = 2, Free = 4, Event = 8 };
REFLECTED_ENUM(Tags)

enum class EmotionTier { Invalid = -1, A = 0, B = 1, C = 2 };
REFLECTED_ENUM(EmotionTier)
}
