/*
 * Names for reflection the fields of timeline logs and of the option for estate notifications.
 */
#include "messages/social/Timeline.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(TimelineLog, Type, At, TargetArtifact, TargetEntityId, AgentEntityId, Params)
REFLECT_EMPTY(GetTimelineOption)
REFLECT(TimelineOption, EstateNotification)
REFLECT(SetTimelineOption, EstateNotification)
}
