#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Voucher {

// Where a voucher leads the player.
enum class GuideType { Invalid = -1, None = 0, WarpToPort = 1, Cashshop = 2 };
REFLECTED_ENUM(GuideType)
}
