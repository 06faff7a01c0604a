/*
 * Lists the research categories and the limits of their effects for the engine's reflection.
 */
#include "shared/Laboratory.h"

#include "engine/types/Reflect.h"

namespace Shared::Laboratory {

REFLECT_ENUM(ResearchCategory, Invalid, Collect, Craft, Adventure, Battle, Advanced)
REFLECT_ENUM(EffectApplyLimits, Invalid, ClanTerritory, Always, ClanWarphole)
}
