/*
 * Declares the difficulty levels, with Invalid kept outside the playable range.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Etc {

enum class Difficulty { Invalid = -1, Easy = 0, Normal = 1, Hard = 2 };
REFLECTED_ENUM(Difficulty)
}
