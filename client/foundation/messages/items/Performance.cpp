/*
 * Registers the fields of Performance, which travels inside Item.
 */
#include "messages/items/Performance.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Performance, Id, Name, Icon, Nums, Strs)
}
