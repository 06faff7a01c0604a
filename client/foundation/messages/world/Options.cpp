/*
 * Names for reflection the options by type of value, and the set that holds them all.
 */
#include "messages/world/Options.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(BoolOption, Key, Value)
REFLECT(IntegerOption, Key, Value)
REFLECT(FloatOption, Key, Value)
REFLECT(Options, Bool, Int, Float)
REFLECT(Option, Key)
}
