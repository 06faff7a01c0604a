#include "messages/progression/Offer.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(HuntGoal, TargetEntityType, SkillRewardId, ActionName, RequiredCount)
REFLECT(CraftGoal, RecipeId, Category)
REFLECT(BuildGoal, BlueprintId, Category)
REFLECT(SkillGoal, Skill, Progress)
REFLECT(CraftTodo, RecipeId)
REFLECT(BuildTodo, BlueprintId)
REFLECT(LearnSkillTodo, Skill)
REFLECT(GetSlotItemTodo, SlotId, SlotName, RequiredTags, RequiredMaterials, Count)
REFLECT(GetToolTodo, RequiredTags)
REFLECT(UseActionTodo, TargetEntityType, Count, RequiredCount, SkillRewardId, ActionName)
REFLECT(TodoTemplate, Type, Goal, CurrentTodo, Progress, Difficulty, Point, Monitoring)
REFLECT_EMPTY(GetOffers)
REFLECT(Offers, TargetTitleId, Progress, _Offers)
REFLECT(UpdateOffer, OfferType, Offer)
REFLECT(OfferCompleted, OfferType, Offer, NewOffer)
REFLECT(ReissueOffer, OfferType)
REFLECT(MonitorOffer, OfferType, Monitoring)
REFLECT(UpdateAdvisorProgress, Progress)
REFLECT_EMPTY(Todo)
REFLECT_EMPTY(TodoGoal)
}
