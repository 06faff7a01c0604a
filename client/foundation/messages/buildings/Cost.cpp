/*
 * Lists the fields of the two price replies, for one currency or several.
 */
#include "messages/buildings/Cost.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Cost, Currency, Amount)
REFLECT(Costs, _Costs)
}
