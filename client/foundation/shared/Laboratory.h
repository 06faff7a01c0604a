#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Laboratory {

enum class ResearchCategory { Invalid = -1, Collect = 0, Craft = 1, Adventure = 2, Battle = 3, Advanced = 4 };
REFLECTED_ENUM(ResearchCategory)

// Where the effect of a finished research holds.
enum class EffectApplyLimits { Invalid = -1, ClanTerritory = 0, Always = 1, ClanWarphole = 2 };
REFLECTED_ENUM(EffectApplyLimits)
}
