/*
 * Numbers the currencies; a zeroed value is `TStone`, not `Invalid`.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Economy {

enum class Currency { Invalid = -1, TStone = 0, Gem = 1, Coin = 2, CashshopMileage = 3 };
REFLECTED_ENUM(Currency)
}
