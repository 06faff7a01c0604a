/*
 * Names for reflection the fields of the messages that time an action.
 */
#include "messages/world/Timer.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Timer, Duration)
REFLECT(StartTimer, EntityId, Subject, Current, Time, AdditionalTime)
REFLECT(TimerEnded, EntityId, Subject)
}
