/*
 * Gives reflection the names of the island roles.
 */
#include "shared/Region.h"

#include "engine/types/Reflect.h"

namespace Shared::Region {

REFLECT_ENUM(Role, Invalid, Sandbox, Tutorial, Rural, Risky, Outpost, Urban, Safehouse)
}
