/*
 * Reflects the water messages; only DrawWater has a field to name.
 */
#include "messages/entities/Water.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(DrawWater, ToolItemId)
REFLECT_EMPTY(DrinkWater)
REFLECT_EMPTY(WashBody)
}
