#include "messages/progression/RewardInfo.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(RewardItem, PrototypeId, Level, Count, NameGettext, ColorR, ColorG, ColorB)
REFLECT(RewardInfo, Exp, Currency, SkillPoints, UsableSkillPoints, Abilities, UnlockedSkills, Titles, FriendshipPoint,
        Items, RandomItems, Vouchers, QuestScore, RecipeIds, BlueprintIds)
}
