/*
 * Reflects both replies about a planned time; the updated one adds a RequestKey.
 */
#include "messages/entities/Colosseum.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(ColosseumReply, ScheduledAt)
REFLECT(ColosseumReplyUpdated, RequestKey, ScheduledAt)
}
