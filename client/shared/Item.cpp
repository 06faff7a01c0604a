/*
 * Gives reflection the enumerator names for craft results, equipment slots and dye channels.
 */
#include "shared/Item.h"

#include "engine/types/Reflect.h"

namespace Shared::Item {

REFLECT_ENUM(Result, Invalid, BigFailure, Failure, Success, GreatSuccess)
REFLECT_ENUM(EquipSlotType, Invalid, Avatar, Slot1, Slot2, Slot3, Slot4)
REFLECT_ENUM(ColorChannel, Invalid, ColorR, ColorG, ColorB)
}
