#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "messages/progression/Quest.h"
#include "progression/NPCType.h"

namespace Logic::Quest {

// Quests that belong together, with their list once somebody has asked for it. Those that wait for their reward come
// first, finished ones last.
class Category {
public:
    using QuestList = std::vector<Messages::QuestToDo>;

    engine::Signal<Category&> Changed;

    std::string Key;
    std::string Name;
    std::string Season;
    ::NPCType NPCType = ::NPCType::Unknown;  // whose quests they are
    std::optional<bool> HasQuestScore;       // empty until the server has told
    bool HasScoreReward = false;             // one waits

    void Set(const Messages::QuestCategory& message);

    const QuestList& GetQuestList() const;  // empty until it has been fetched
    void GetQuestList(std::function<void(const QuestList&)> callback);
    void SetQuests(const Messages::Quests* message);  // null when they could not be fetched

    void UpdateQuests(const QuestList& quests);
    void UpdateQuestProceed(const Messages::NotifyQuestProceed& message);
    void SetQuestRewardResults(const Messages::QuestRewardResults& message);

    bool HasReward() const;
    bool HasNotification() const;

private:
    Messages::QuestToDo* Find(std::string_view questId);
    void SetDirtyQuests();

    int _unreceivedCount = 0;
    bool _isLoadingQuests = false;
    std::optional<QuestList> _quests;
    std::vector<std::function<void(const QuestList&)>> _onQuestList;
};

namespace Util {
// One line for labels: points, experience, money and friendship.
std::string RewardToString(const Messages::RewardInfo& reward);
}
}
