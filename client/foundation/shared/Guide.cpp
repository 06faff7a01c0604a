/*
 * Lists the guide's offer and template types for the engine's reflection.
 */
#include "shared/Guide.h"

#include "engine/types/Reflect.h"

namespace Shared::Guide {

REFLECT_ENUM(OfferType, Invalid, Experience, LearnSkill, Experience2)
REFLECT_ENUM(TemplateType, Invalid, Build, Craft, Skill, Hunt)
}
