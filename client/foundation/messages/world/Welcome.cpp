/*
 * Lists the five fields of the welcome message for reflection.
 */
#include "messages/world/Welcome.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Welcome, UserId, Name, Region, Storage, Options)
}
