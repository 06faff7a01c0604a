#pragma once

#include "engine/types/Reflected.h"

namespace Shared::StatusEffect {

// What one detail of a status effect changes.
enum class EffectType {
    Invalid = -1,
    None = 0,
    Survival = 1,
    Fatigue = 2,
    Modifier = 3,
    DecrAmplifier = 4,
    AllowAction = 5,
    ProhibitAction = 6,
    Flag = 7,
    IncrAmplifier = 8,
    Immune = 9,
    ResearchPet = 10,
    ReduceSkillResearchTime = 11,
};
REFLECTED_ENUM(EffectType)
}
