/*
 * Names for reflection the fields of the two system notices.
 */
#include "messages/world/Notice.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Text, _Text)
REFLECT(Announce, Text, Level)
}
