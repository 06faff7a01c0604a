/*
 * Names for reflection the warning, which has no fields, and the player's yes or no.
 */
#include "messages/world/EnergyWarning.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(EnergyWarning)
REFLECT(Confirm, Confirmation)
}
