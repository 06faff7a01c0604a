#include "messages/progression/Advisor.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(GetAdvisorTargets)
REFLECT(AdvisorTargets, Titles, RemainingRewards)
REFLECT(ReceiveAdvisorReward, TitleId)
REFLECT_EMPTY(GetTargetTitle)
REFLECT(TargetTitle, TitleId)
REFLECT(SelectTargetTitle, TitleId)
REFLECT_EMPTY(CancelTargetTitle)
REFLECT(AdvisorRewardPoint, Point)
REFLECT(GetSkillAdvisorPoint, Skill)
REFLECT(GetSkillCategoryAdvisorPoint, SkillCategory)
REFLECT(ReceiveAdvisorPoint, Skills, SkillCategories)
}
