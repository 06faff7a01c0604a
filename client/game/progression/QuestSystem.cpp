/*
 * Owns the quest categories and passes the server's quest messages on to them, to the to-do list
 * on the HUD and to the listeners of its signals. Categories come first: messages for a key that
 * has not been announced do not change any list. Handlers update the category, then the to-do
 * entry, and signal the change afterwards, so that listeners read the new state. Replies to
 * requests run through the same methods as messages that the server sends unasked.
 */
#include "progression/QuestSystem.h"

#include <algorithm>
#include <utility>

#include "gamedata/Quests.h"
#include "net/Connections.h"
#include "net/Packet.h"
#include "progression/QuestCategory.h"
#include "progression/QuestTodo.h"
#include "progression/ToDoListSystem.h"
#include "progression/todos/ToDoCollection.h"
#include "ui/UIManager.h"

namespace Logic {

// Defined where Quest::Category is a complete type, which the unique_ptrs to it need in order to
// destroy it.
QuestSystem::QuestSystem() = default;
QuestSystem::~QuestSystem() = default;

void QuestSystem::OnCreate() {
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::NotifyQuestProceed>(*this, &QuestSystem::OnNotifyQuestProceed);
    frontend.On<Messages::QuestStarted>(*this, &QuestSystem::OnQuestStarted);
    frontend.On<Messages::QuestCategories>(*this, &QuestSystem::OnQuestCategories);
    frontend.On<Messages::QuestRewardResults>(*this, &QuestSystem::OnQuestRewardResults);
}

// The system keeps ownership. The pointer holds until an announcement leaves the category out, so
// look it up again by key rather than storing it across requests.
Quest::Category* QuestSystem::GetCategory(std::string_view key) const {
    const auto found = std::ranges::find_if(_questCategories, [&](const auto& own) { return own->Key == key; });
    return key.empty() || found == _questCategories.end() ? nullptr : found->get();
}

// The message is the full set. With A and B known and B and C announced, B is updated in place, C
// is created and A is erased. Reusing B keeps its address, its listeners and the callbacks that
// still wait for its list.
void QuestSystem::OnQuestCategories(const Messages::QuestCategories& message) {
    for (const Messages::QuestCategory& announced : message.Categories) {
        if (announced.Category.empty())
            continue;
        Quest::Category* category = GetCategory(announced.Category);
        if (!category) {
            category = _questCategories.emplace_back(std::make_unique<Quest::Category>()).get();
            category->Changed.Add([this](Quest::Category& changed) { QuestCategoryChanged(changed.Key); });
        }
        category->Set(announced);
    }
    std::erase_if(_questCategories, [&](const auto& category) {
        return std::ranges::find(message.Categories, category->Key, &Messages::QuestCategory::Category) ==
               message.Categories.end();
    });
    QuestCategoriesUpdated();
    UpdateNotification();
}

// Fires on every call, even when the answer is the same as before.
void QuestSystem::UpdateNotification() {
    QuestNotificationUpdated(
        std::ranges::any_of(_questCategories, [](const auto& category) { return category->HasNotification(); }));
}

void QuestSystem::OnQuestStarted(const Messages::QuestStarted& message) {
    Quest::Category* category = GetCategory(message.Category);
    if (!category)
        return;
    // Does nothing when the category has no list yet; the to-do entries below are still updated,
    // because they draw on the message itself.
    category->UpdateQuests(message.Quests);
    for (const Messages::QuestToDo& quest : message.Quests) {
        UpdateQuestTodoProceed(quest.Id, quest.Progress, quest.GoalCount, quest.Finished);
        const auto row = Yaml::QuestsYml::Get(quest.Id);
        // After a cut line the server names it again.
        if (row && !row->ChapterSubject.empty() && std::exchange(_chapter, quest.Id) != quest.Id)
            ChapterStarted(quest.Id);
    }
    UpdateNotification();
}

void QuestSystem::OnNotifyQuestProceed(const Messages::NotifyQuestProceed& message) {
    // The category is found through the quest's design data, so progress of a quest without a row
    // is ignored.
    const auto row = Yaml::QuestsYml::Get(message.QuestId);
    Quest::Category* category = row ? GetCategory(row->Category) : nullptr;
    if (!category)
        return;
    category->UpdateQuestProceed(message);
    UpdateQuestTodoProceed(message.QuestId, message.Progress, message.GoalCount, message.Finished);
    QuestProceeded(message);
    UpdateNotification();
}

void QuestSystem::OnQuestRewardResults(const Messages::QuestRewardResults& message) {
    if (Quest::Category* category = GetCategory(message.Category))
        category->SetQuestRewardResults(message);
    // The scores go in before Rewarded fires, and Rewarded fires even if the category is not
    // known.
    OnQuestScoreInfos(message.QuestScoreInfos);
    Rewarded(message);
}

void QuestSystem::OnQuestScoreInfos(const Messages::QuestScoreInfos& message) {
    if (Quest::Category* category = GetCategory(message.Category)) {
        // Settled by the first score message after an announcement; a later one without rewards
        // does not take it back. HasScoreReward, in contrast, follows each message.
        if (!category->HasQuestScore)
            category->HasQuestScore = !message.QuestScoreRewards.empty();
        category->HasScoreReward = std::ranges::any_of(message.QuestScoreRewards, [](const auto& reward) {
            return reward.State == Shared::Quest::QuestScoreRewardState::Available;
        });
        UpdateNotification();
    }
    QuestScoreInfosUpdated(message);
}

void QuestSystem::GetQuests(const std::string& category) {
    Connections::Frontend()
        .Ask(Messages::GetQuests{category})
        .On<Messages::Quests>(*this, [this, category](const Messages::Quests& quests) { SetQuests(category, &quests); })
        .Rest(*this, [this, category](const R7Network::Packet&) { SetQuests(category, nullptr); });
}

void QuestSystem::CheckEventQuests() {
    for (const auto& category : _questCategories)
        if (!category->Season.empty())
            GetQuests(category->Key);
}

void QuestSystem::SetQuests(const std::string& key, const Messages::Quests* message) {
    // Looked up again because the category may have been erased while the request was under way.
    Quest::Category* category = GetCategory(key);
    if (!category)
        return;
    category->SetQuests(message);
    if (message)
        for (const Messages::QuestToDo& quest : message->Todos)
            UpdateQuestTodoProceed(quest.Id, quest.Progress, quest.GoalCount, quest.Finished);
    UpdateNotification();
}

void QuestSystem::GetQuestState(const std::string& questId, std::function<void(Shared::Quest::QuestState)> callback) {
    Connections::Frontend()
        .Ask(Messages::GetQuestState{{questId}})
        .On<Messages::QuestState>([questId, callback = std::move(callback)](const Messages::QuestState& reply) {
            // A reply that does not mention the quest is reported as Invalid.
            callback(reply.States.Get(questId, Shared::Quest::QuestState::Invalid));
        });
}

void QuestSystem::GetQuestScoreInfos(const std::string& category) {
    Connections::Frontend()
        .Ask(Messages::GetQuestScoreInfos{category})
        .On<Messages::QuestScoreInfos>(*this, &QuestSystem::OnQuestScoreInfos);
}

void QuestSystem::RequestQuestReward(const std::string& questId) {
    Connections::Frontend()
        .Send(Messages::RequestQuestReward{questId})
        .On<Messages::QuestRewardResults>(*this, &QuestSystem::OnQuestRewardResults)
        .Rest(*this, [this](const R7Network::Packet&) { RewardRefused(); });
}

void QuestSystem::RequestQuestScoreReward(const std::string& category, int score) {
    Connections::Frontend()
        .Send(Messages::RequestQuestScoreReward{category, score})
        .On<Messages::QuestScoreInfos>(*this,
                                       [this, score](const Messages::QuestScoreInfos& infos) {
                                           // The new score state is in place before listeners hear
                                           // which score was rewarded.
                                           OnQuestScoreInfos(infos);
                                           ScoreRewarded(score);
                                       })
        .Rest(*this, [this](const R7Network::Packet&) { RewardRefused(); });
}

// Mirrors one quest in the to-do list, in a collection of its own under the quest's id. At 0 of 3
// the collection is created, at 2 of 3 its entry is updated, and at 3 of 3 the entry completes and
// the collection is removed. Quests that are not meant for the HUD are skipped.
void QuestSystem::UpdateQuestTodoProceed(const std::string& id, int current, int goal, bool finished) {
    const auto row = Yaml::QuestsYml::Get(id);
    if (!row || !row->DisplayOnHud)
        return;
    auto& list = ToDoListSystem::Instance();
    auto collection = list.FindCollection(id);
    if (collection) {
        ToDoBase* todo = collection->FindToDo(id);
        // A collection that has lost its entry has nothing left to show, so it goes too.
        if (!todo)
            return list.Remove(*collection, false);
        // Has to be compared before the new numbers overwrite the old ones.
        const bool isChanged = todo->CurrentProgress != current || todo->TargetProgress != goal;
        todo->CurrentProgress = current;
        todo->TargetProgress = goal;
        if (current < goal)
            list.SetUpdated(*todo, !isChanged);
        else
            todo->CallComplete();
    } else {
        // A finished quest gets no new entry; this matters when a fetched list contains old
        // quests.
        if (finished)
            return;
        collection = std::make_shared<ToDoCollection>();
        collection->SetKey(id);
        collection->Title = row->Subject;
        const Quest::Category* category = GetCategory(row->Category);
        collection->NPCType = category ? category->NPCType : NPCType::Unknown;
        collection->Season = category ? category->Season : std::string();
        collection->ToDoList.push_back(std::make_shared<QuestTodo>(id, current, goal));
        // The id stays in _begun until the goal is reached. If the collection disappears earlier
        // and is built again, the quest therefore does not count as news a second time.
        const bool isNews = _begun.insert(id).second;
        list.Add(collection, !isNews || UIManager::IsLoadingCurtain());
    }
    // Reaching the goal also forgets the id, so the same quest counts as news if it begins again.
    // The local shared_ptr keeps the collection alive during the removal.
    if (current >= goal) {
        _begun.erase(id);
        list.Remove(*collection, false);
    }
}

}
