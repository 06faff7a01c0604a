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
}
