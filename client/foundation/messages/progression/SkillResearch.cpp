/*
 * Gives REFLECT the research requests; the first names its field Category, the others
 * SkillCategory.
 */
#include "messages/progression/SkillResearch.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(ResearchSkillCategory, Category, SkipCategory)
REFLECT(SkipSkillCategoryResearch, SkillCategory)
REFLECT(CancelSkillCategoryResearch, SkillCategory)
REFLECT(GetSkipResearchCost, SkillCategory)
}
