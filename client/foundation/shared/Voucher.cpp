/*
 * Lists the enumerators of GuideType by name for the engine's reflection.
 */
#include "shared/Voucher.h"

#include "engine/types/Reflect.h"

namespace Shared::Voucher {

REFLECT_ENUM(GuideType, Invalid, None, WarpToPort, Cashshop)
}
