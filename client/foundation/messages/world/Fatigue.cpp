/*
 * Names for reflection the speeds by fatigue category and the optional effect.
 */
#include "messages/world/Fatigue.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(FatigueVelocities, Velocities, FatigueEffect)
}
