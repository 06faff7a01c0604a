#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Estate {

enum class OwnerType { Invalid = -1, Player = 0, System = 1, ClanEstate = 2, ClanWarphole = 3 };
REFLECTED_ENUM(OwnerType)

// What others may do on an estate, as a set of flags.
enum class AccessRights {
    None = 0,
    Enter = 1,
    UseFacility = 2,
    Give = 4,
    Take = 8,
    Occupy = 16,
    Destruct = 32,
};
REFLECTED_ENUM(AccessRights)
}
