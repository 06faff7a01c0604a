/*
 * Lists the enumerators of items, their equipment and their crafting for the engine's reflection.
 */
#include "shared/Item.h"

#include "engine/types/Reflect.h"

namespace Shared::Item {

// Names recur between these lists with other numbers: `Craft` is 0 in `CraftType` but 1 in
// `SourceDescription`.
REFLECT_ENUM(Result, Invalid, BigFailure, Failure, Success, GreatSuccess)
REFLECT_ENUM(EquipSlotType, Invalid, Avatar, Slot1, Slot2, Slot3, Slot4)
REFLECT_ENUM(ColorChannel, Invalid, ColorR, ColorG, ColorB)
REFLECT_ENUM(TagGrade, Invalid, Negative, Neutral, Positive, Rare)
REFLECT_ENUM(PerformanceVisibleType, Invalid, Number, String, ActionSet, StatusEffect, DerivedStat, BasicStat, Ratio)
REFLECT_ENUM(CraftType, Invalid, Craft, Modify)
REFLECT_ENUM(SourceDescription, Invalid, Text, Craft, Collect, BoxCollect, CollectAndCraft)
REFLECT_ENUM(AccessoryType, Invalid, Normal, ClanDefense)
}
