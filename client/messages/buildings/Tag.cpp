/*
 * Lists the fields of Tag for reflection, Id before Level.
 */
#include "messages/buildings/Tag.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Tag, Id, Level)
}
