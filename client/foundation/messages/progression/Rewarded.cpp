/*
 * Gives REFLECT the field names of the reward messages and of the effects that Rewarded can hold,
 * except TamingCompletedEffect. A field added to one of these structs stays unknown to reflection
 * until its name is added to the list here.
 */
#include "messages/progression/Rewarded.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(HuntRewardEffect, Type, TargetAnimal, TargetEntityType)
REFLECT(LevelUpEffect, Type, Level)
REFLECT(SkillRewardEffect, Type, LearnedSkill)
REFLECT(CategoryLevelUpRewardEffect, Type, ChangedLevels)
REFLECT(OfferCompletedEffect, Type, Offer, NewOffer)
REFLECT(FactionLevelUpEffect, Type, FactionType, LevelName)
REFLECT(MissionCompletedEffect, Type, MissionId, FactionType)
REFLECT(ExplorePOIEffect, Type, PoiName)
REFLECT(RepairEffect, Type, Result, ItemId, EntityId)
REFLECT(AdviceCompletedEffect, Type, TitleId)
REFLECT(AttendanceTakenEffect, Type)
REFLECT(AttachmentReceivedEffect, Type)
REFLECT(DailyMissionCompletedEffect, Type)
REFLECT(Rewarded, Effect, Reward)
REFLECT(ExpGained, Exp, BonusExp)
REFLECT(RewardEffect, Type)
}
