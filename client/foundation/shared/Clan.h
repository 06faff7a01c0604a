#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Clan {

// What is going on in one of a clan's slots for allies. A settled slot is `Solid`, with or without an ally in it.
enum class AllySlotState { Invalid = -1, Solid = 0, Suggested = 1, BeenSuggested = 2, Locked = 3 };
REFLECTED_ENUM(AllySlotState)

// What the members of a role may do.
enum class Permissions {
    None = 0,
    ApproveMember = 1,
    PromoteMember = 2,
    EditClanInfo = 4,
    OccupyWarphole = 8,
    Research = 16,
};
REFLECTED_ENUM(Permissions)

// `Root` marks the role of the clan's head.
enum class UserType { Invalid = -1, Normal = 0, Root = 1 };
REFLECTED_ENUM(UserType)
}
