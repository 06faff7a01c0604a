/*
 * Gives REFLECT the skill messages, which all share the same three fields.
 */
#include "messages/progression/Skill.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Skill, SkillId, Level, SubId)
REFLECT(LearnSkill, SkillId, Level, SubId)
REFLECT(UntrainSkill, SkillId, Level, SubId)
REFLECT(SkillNeeded, SkillId, Level, SubId)
}
