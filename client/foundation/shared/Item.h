#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Item {

// What came of a craft or of gathering.
enum class Result { Invalid = -1, BigFailure = 0, Failure = 1, Success = 2, GreatSuccess = 3 };
REFLECTED_ENUM(Result)

// An equipment preset: `Avatar` is always worn, one of the others beside it.
enum class EquipSlotType { Invalid = -1, Avatar = 0, Slot1 = 1, Slot2 = 2, Slot3 = 3, Slot4 = 4 };
REFLECTED_ENUM(EquipSlotType)

// The parts of an item that are dyed apart.
enum class ColorChannel { Invalid = -1, ColorR = 0, ColorG = 1, ColorB = 2 };
REFLECTED_ENUM(ColorChannel)

enum class TagGrade { Invalid = -1, Negative = 0, Neutral = 1, Positive = 2, Rare = 3 };
REFLECTED_ENUM(TagGrade)

// How a value of an item's performance is told.
enum class PerformanceVisibleType {
    Invalid = -1,
    Number = 0,
    String = 1,
    ActionSet = 2,
    StatusEffect = 3,
    DerivedStat = 4,
    BasicStat = 5,
    Ratio = 6,
};
REFLECTED_ENUM(PerformanceVisibleType)

// What a recipe does: it makes an item, or changes one.
enum class CraftType { Invalid = -1, Craft = 0, Modify = 1 };
REFLECTED_ENUM(CraftType)

// Where a material comes from.
enum class SourceDescription { Invalid = -1, Text = 0, Craft = 1, Collect = 2, BoxCollect = 3, CollectAndCraft = 4 };
REFLECTED_ENUM(SourceDescription)

enum class AccessoryType { Invalid = -1, Normal = 0, ClanDefense = 1 };
REFLECTED_ENUM(AccessoryType)
}
