/*
 * Numbers the guide's offers from 0 but its templates from 1, so a zeroed `TemplateType` has no
 * name.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Guide {

enum class OfferType { Invalid = -1, Experience = 0, LearnSkill = 1, Experience2 = 2 };
REFLECTED_ENUM(OfferType)

enum class TemplateType { Invalid = -1, Build = 1, Craft = 2, Skill = 3, Hunt = 4 };
REFLECTED_ENUM(TemplateType)
}
