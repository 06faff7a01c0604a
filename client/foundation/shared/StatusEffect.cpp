/*
 * Lists the types of status effect for the engine's reflection; `None` is 0 and distinct from
 * `Invalid`, -1.
 */
#include "shared/StatusEffect.h"

#include "engine/types/Reflect.h"

namespace Shared::StatusEffect {

REFLECT_ENUM(EffectType, Invalid, None, Survival, Fatigue, Modifier, DecrAmplifier, AllowAction, ProhibitAction, Flag,
             IncrAmplifier, Immune, ResearchPet, ReduceSkillResearchTime)
}
