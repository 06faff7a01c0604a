#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Teleport {

// Why a player was moved.
enum class TeleportType { Invalid = -1, Unknown = 0, Returning = 1, Warp = 2, WarpBack = 3, Revive = 4, Visit = 5 };
REFLECTED_ENUM(TeleportType)
}
