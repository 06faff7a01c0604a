/*
 * Lists estate owners, and access rights as flags, for the engine's reflection.
 */
#include "shared/Estate.h"

#include "engine/types/Reflect.h"

namespace Shared::Estate {

REFLECT_ENUM(OwnerType, Invalid, Player, System, ClanEstate, ClanWarphole)
REFLECT_FLAGS(AccessRights, None, Enter, UseFacility, Give, Take, Occupy, Destruct)
}
