/*
 * Lists the enumerators of the shop for the engine's reflection; `Tags` goes in as flags, since
 * one commodity can carry several.
 */
#include "shared/Purchaser.h"

#include "engine/types/Reflect.h"

namespace Shared::Purchaser {

REFLECT_ENUM(CommodityType, Invalid, Coin, Gem, Package, Periodic, RandomItemBox, RandomEmotionBox, RandomBoxBundle,
             Item, PlayerSlot, EquipSlot, EquipSlotBundle)
REFLECT_ENUM(UICategory, Invalid, Coin, Gem, Package, Pet, Item, Random, Mileage, Coupon)
REFLECT_FLAGS(Tags, None, Recommended, Discounted, Free, Event)
REFLECT_ENUM(EmotionTier, Invalid, A, B, C)
}
