/*
 * Lists the enumerators of TeleportType by name for the engine's reflection.
 */
#include "shared/Teleport.h"

#include "engine/types/Reflect.h"

namespace Shared::Teleport {

REFLECT_ENUM(TeleportType, Invalid, Unknown, Returning, Warp, WarpBack, Revive, Visit)
}
