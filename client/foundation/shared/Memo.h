/*
 * Numbers the types of memo, with -1 for `Invalid`.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Memo {

enum class MemoType { Invalid = -1, Collect = 0, Faction = 1 };
REFLECTED_ENUM(MemoType)
}
