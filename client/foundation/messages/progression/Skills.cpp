/*
 * Gives REFLECT the fields of the skill overview message and of the structs nested in it, from
 * bundles to running research, and of the message that reports a category's gains.
 */
#include "messages/progression/Skills.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(SkillBundle, Category, SkillId, Levels)
REFLECT(SkillCategoryResearchTime, DefaultNeededTime, ReduceStatusEffectId, ReduceRate, ReduceUntil)
REFLECT(SkillCategoryResearching, StartedAt, EndsAt, SavedTime, SkipCost)
REFLECT(SkillCategory, Level, Exp, ResearchTime, Researching)
REFLECT_EMPTY(GetSkills)
REFLECT(Skills, SkillList, SkillPoint, Categories, UntrainedCount, AdvisedSkills, AdvisedSkillCategories)
REFLECT(SkillCategoryExperienced, Category, Exp, ResearchReducedTime)
}
