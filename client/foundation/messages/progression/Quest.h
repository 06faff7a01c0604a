#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/progression/RewardInfo.h"
#include "net/Money.h"
#include "net/ServerText.h"
#include "shared/Faction.h"
#include "shared/Quest.h"

namespace Messages {

// A group of quests that belong together, named by a key.
struct QuestCategory {
    std::string Category;
    OptionalServerText Name;
    std::optional<Shared::Faction::FactionType> Faction;
    std::optional<std::string> Season;
    std::int32_t UnreceivedCount = 0;  // rewards that wait
    REFLECTED
};

// Nobody sends it: the server sends `QuestCategories` unasked.
struct GetQuestCategories {
    REFLECTED_MESSAGE(237901)
};

struct QuestCategories {
    std::vector<QuestCategory> Categories;
    REFLECTED_MESSAGE(237902)
};

struct QuestToDo {
    std::string Id;
    std::int32_t Progress = 0;
    std::int32_t GoalCount = 0;
    bool Finished = false;  // its reward has been received
    double EndAt = 0;       // no time limit unless it is positive and finite
    std::optional<RewardInfo> Reward;
    REFLECTED
};

struct GetQuests {
    std::string Category;
    REFLECTED_MESSAGE(237918)
};

struct Quests {
    std::string Category;
    std::vector<QuestToDo> Todos;
    REFLECTED_MESSAGE(237919)
};

struct QuestStarted {
    std::string Category;
    std::vector<QuestToDo> Quests;
    REFLECTED_MESSAGE(879361)
};

struct NotifyQuestProceed {
    std::string QuestId;
    std::int32_t Progress = 0;
    std::int32_t GoalCount = 0;
    bool Finished = false;
    REFLECTED_MESSAGE(237922)
};

// A score in the category that earns money.
struct QuestScoreReward {
    std::int32_t QuestScore = 0;
    ::Money Money;
    Shared::Quest::QuestScoreRewardState State = Shared::Quest::QuestScoreRewardState::Invalid;
    REFLECTED
};

struct GetQuestScoreInfos {
    std::string Category;
    REFLECTED_MESSAGE(237920)
};

struct QuestScoreInfos {
    std::string Category;
    std::int32_t CurQuestScore = 0;
    std::vector<QuestScoreReward> QuestScoreRewards;
    REFLECTED_MESSAGE(237921)
};

struct RequestQuestReward {
    std::string QuestId;
    REFLECTED_MESSAGE(237923)
};

struct QuestRewardResults {
    std::string Category;
    std::string QuestId;
    std::optional<RewardInfo> Reward;
    Messages::QuestScoreInfos QuestScoreInfos;
    REFLECTED_MESSAGE(237924)
};

// Claims the reward for a score.
struct RequestQuestScoreReward {
    std::string Category;
    std::int32_t Score = 0;
    REFLECTED_MESSAGE(237925)
};

struct GetQuestState {
    std::vector<std::string> QuestIds;
    REFLECTED_MESSAGE(398132)
};

struct QuestState {
    engine::OrderedMap<std::string, Shared::Quest::QuestState> States;
    REFLECTED_MESSAGE(398133)
};

// Something that a quest waits for has happened in the play guide.
struct CustomQuestEvent {
    std::string Keyword;
    REFLECTED_MESSAGE(312798)
};
}
