/*
 * Names for reflection the fields of the cheat line and the cheat flags.
 */
#include "messages/world/Cheat.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Cheat, _Cheat)
REFLECT_EMPTY(GetCheatFlags)
REFLECT(CheatFlags, Flags)
}
