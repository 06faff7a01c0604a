/*
 * Names for reflection the fields of a character's statistics and of the returner's period.
 */
#include "messages/world/Statistics.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(GetStatistics)
REFLECT(Statistics, BasicAbilities, DerivedsAbilities, Level, Exp, Modifiers)
REFLECT_EMPTY(GetReturnerInfo)
REFLECT(ReturnerInfo, IsReturner, Since, Until)
}
