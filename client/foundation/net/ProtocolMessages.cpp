/*
 * Lists the fields of the connection's messages for reflection, in the order in which their
 * structs declare them; messages without fields are registered as empty.
 */
#include "net/ProtocolMessages.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Auth, EntityId, (SessionToken, Secret), ClientVersion, DeviceModel)
REFLECT_EMPTY(Ready)
REFLECT_EMPTY(Keepalive)
REFLECT(PushFallback, JsonData)
REFLECT(Error, TypeName, Text)
REFLECT(Info, Text)
REFLECT(Abort, Text)
REFLECT_EMPTY(OK)
REFLECT_EMPTY(Failed)
REFLECT_EMPTY(TimedOut)
REFLECT(GetClock, Time)
REFLECT(Clock, ClientTime, ServerTime)
REFLECT(RelayBase, SentAt)
}
