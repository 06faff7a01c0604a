/*
 * Lists a clan's slot states, permissions and user types for the engine's reflection, with the
 * permissions as combinable flags.
 */
#include "shared/Clan.h"

#include "engine/types/Reflect.h"

namespace Shared::Clan {

REFLECT_ENUM(AllySlotState, Invalid, Solid, Suggested, BeenSuggested, Locked)
REFLECT_FLAGS(Permissions, None, ApproveMember, PromoteMember, EditClanInfo, OccupyWarphole, Research)
REFLECT_ENUM(UserType, Invalid, Normal, Root)
}
