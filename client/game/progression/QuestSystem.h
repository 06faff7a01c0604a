#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "shared/Quest.h"

namespace Messages {
struct NotifyQuestProceed;
struct QuestCategories;
struct QuestRewardResults;
struct Quests;
struct QuestScoreInfos;
struct QuestStarted;
struct QuestToDo;
}
namespace Logic::Quest {
class Category;
}

namespace Logic {

// The player's quests, by category. Those for the main screen are also on its to-do list.
class QuestSystem : public GameSystem<QuestSystem> {
public:
    engine::Signal<const Messages::QuestRewardResults&> Rewarded;
    engine::Signal<const Messages::NotifyQuestProceed&> QuestProceeded;
    engine::Signal<bool> QuestNotificationUpdated;  // whether a reward waits anywhere
    engine::Signal<const Messages::QuestScoreInfos&> QuestScoreInfosUpdated;
    engine::Signal<int> ScoreRewarded;                        // he has fetched what that score earns
    engine::Signal<const std::string&> DetailsWanted;         // of this category: the player taps one of its quests
    engine::Signal<> RewardRefused;                           // of a quest or a score
    engine::Signal<> QuestCategoriesUpdated;                  // others are there, and what was fetched of them is old
    engine::Signal<const std::string&> ChapterStarted;        // with this quest
    engine::Signal<const std::string&> QuestCategoryChanged;  // by its key

    const std::vector<std::unique_ptr<Quest::Category>>& QuestCategories() const { return _questCategories; }
    Quest::Category* GetCategory(std::string_view key) const;  // null for an unknown one

    void GetQuests(const std::string& category);
    void CheckEventQuests();  // fetches those of events once more
    void GetQuestState(const std::string& questId, std::function<void(Shared::Quest::QuestState)> callback);
    void GetQuestScoreInfos(const std::string& category);
    void RequestQuestReward(const std::string& questId);
    void RequestQuestScoreReward(const std::string& category, int score);

    QuestSystem();
    ~QuestSystem() override;
    void OnCreate() override;

private:
    void OnQuestCategories(const Messages::QuestCategories& message);
    void OnQuestStarted(const Messages::QuestStarted& message);
    void OnNotifyQuestProceed(const Messages::NotifyQuestProceed& message);
    void OnQuestRewardResults(const Messages::QuestRewardResults& message);
    void OnQuestScoreInfos(const Messages::QuestScoreInfos& message);
    void SetQuests(const std::string& category, const Messages::Quests* message);
    void UpdateQuestTodoProceed(const std::string& id, int current, int goal, bool finished);
    void UpdateNotification();

    std::vector<std::unique_ptr<Quest::Category>> _questCategories;
    std::string _chapter;          // the quest that began the present one
    std::set<std::string> _begun;  // on the to-do list, which a cut line empties
};
}
