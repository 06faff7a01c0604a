/*
 * Numbers the causes of fatigue from 0 to 10 without gaps; a zeroed value is `Default`.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Survival {

// What makes a player tired.
enum class FatigueCategory {
    Invalid = -1,
    Default = 0,
    Hot = 1,
    VeryHot = 2,
    Cold = 3,
    VeryCold = 4,
    Humid = 5,
    Arid = 6,
    ScorchingSun = 7,
    Gale = 8,
    Poison = 9,
    Snowstorm = 10,
};
REFLECTED_ENUM(FatigueCategory)
}
