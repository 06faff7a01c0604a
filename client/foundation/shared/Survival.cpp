/*
 * Lists the causes of fatigue for the engine's reflection.
 */
#include "shared/Survival.h"

#include "engine/types/Reflect.h"

namespace Shared::Survival {

REFLECT_ENUM(FatigueCategory, Invalid, Default, Hot, VeryHot, Cold, VeryCold, Humid, Arid, ScorchingSun, Gale, Poison,
             Snowstorm)
}
