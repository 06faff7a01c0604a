/*
 * Lists the currencies for the engine's reflection, by name only.
 */
#include "shared/Economy.h"

#include "engine/types/Reflect.h"

namespace Shared::Economy {

REFLECT_ENUM(Currency, Invalid, TStone, Gem, Coin, CashshopMileage)
}
