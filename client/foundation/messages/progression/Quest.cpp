#include "messages/progression/Quest.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(QuestCategory, Category, Name, Faction, Season, UnreceivedCount)
REFLECT_EMPTY(GetQuestCategories)
REFLECT(QuestCategories, Categories)
REFLECT(QuestToDo, Id, Progress, GoalCount, Finished, EndAt, Reward)
REFLECT(GetQuests, Category)
REFLECT(Quests, Category, Todos)
REFLECT(QuestStarted, Category, Quests)
REFLECT(NotifyQuestProceed, QuestId, Progress, GoalCount, Finished)
REFLECT(QuestScoreReward, QuestScore, Money, State)
REFLECT(GetQuestScoreInfos, Category)
REFLECT(QuestScoreInfos, Category, CurQuestScore, QuestScoreRewards)
REFLECT(RequestQuestReward, QuestId)
REFLECT(QuestRewardResults, Category, QuestId, Reward, QuestScoreInfos)
REFLECT(RequestQuestScoreReward, Category, Score)
REFLECT(GetQuestState, QuestIds)
REFLECT(QuestState, States)
REFLECT(CustomQuestEvent, Keyword)
}
