/*
 * Holds the state of one quest category: what the server announces about it and its quest list,
 * fetched on demand through QuestSystem. Set takes the announcement and drops the list,
 * GetQuestList with a callback asks for it, and SetQuests delivers it to all who wait. Later
 * progress and rewards are written into the list, which is then sorted again before Changed fires.
 */
#include "progression/QuestCategory.h"

#include <algorithm>

#include "core/Enums.h"
#include "engine/log/Guarded.h"
#include "engine/text/Concat.h"
#include "gamedata/Quests.h"
#include "progression/QuestSystem.h"
#include "text/CurrencyText.h"
#include "text/T.h"
#include "uikit/IconMap.h"

using L10N::T;
using Messages::QuestToDo;

namespace Logic::Quest {
namespace {

bool HasReachedGoal(const QuestToDo& quest) {
    return quest.Progress >= quest.GoalCount;
}

// Unfinished quests come first, and among them those at their goal. Then the design data decides:
// quests with a row before those without, then by Order, by share done and by Subject. At equal
// Order 3 of 4 (0.75) precedes 1 of 2 (0.5).
bool ComesBefore(const QuestToDo& a, const QuestToDo& b) {
    if (a.Finished != b.Finished)
        return b.Finished;
    if (!a.Finished && HasReachedGoal(a) != HasReachedGoal(b))
        return HasReachedGoal(a);
    const auto rowA = Yaml::QuestsYml::Get(a.Id), rowB = Yaml::QuestsYml::Get(b.Id);
    if (!rowA || !rowB)
        return rowA ? true : rowB ? false : a.Id < b.Id;
    if (rowA->Order != rowB->Order)
        return rowA->Order < rowB->Order;
    const auto ratio = [](const QuestToDo& quest) {
        // A goal of 0 would give a division by zero, and a NaN would break the strict ordering
        // that the sort relies on.
        return static_cast<float>(quest.Progress) / static_cast<float>(std::max(quest.GoalCount, 1));
    };
    return ratio(a) != ratio(b) ? ratio(a) > ratio(b) : rowA->Subject < rowB->Subject;
}

::NPCType NPCOf(const std::optional<Shared::Faction::FactionType>& faction) {
    if (!faction)
        return ::NPCType::Unknown;
    // Unlike FactionTypeToNPCType this falls back to Unknown, not to TheFirm.
    return Utils::Extensions::ToEnum(Utils::Enums<Shared::Faction::FactionType>::NameOf(*faction), ::NPCType::Unknown);
}
}

void Category::Set(const Messages::QuestCategory& message) {
    Key = message.Category;
    Name = message.Name;
    Season = message.Season.value_or("");
    NPCType = NPCOf(message.Faction);
    _unreceivedCount = message.UnreceivedCount;
    HasQuestScore.reset();
    _quests.reset();
    if (_isLoadingQuests)
        QuestSystem::Instance().GetQuests(Key);  // the answer may have been lost with the connection
}

const Category::QuestList& Category::GetQuestList() const {
    static const QuestList none;
    return _quests ? *_quests : none;
}

// Calls back at once when the list is there. Otherwise the callback queues, and only the first one
// to find no loading under way sends the request.
void Category::GetQuestList(std::function<void(const QuestList&)> callback) {
    if (_quests)
        return callback(*_quests);
    _onQuestList.push_back(std::move(callback));
    if (!std::exchange(_isLoadingQuests, true))
        QuestSystem::Instance().GetQuests(Key);
}

void Category::SetQuests(const Messages::Quests* message) {
    _isLoadingQuests = false;
    // On failure the list stays unset, so the next call asks again, while those waiting get an
    // empty list instead of no answer.
    _quests.reset();
    if (message) {
        _quests.emplace();
        for (const QuestToDo& quest : message->Todos)
            if (QuestToDo* known = Find(quest.Id))
                *known = quest;
            else
                _quests->push_back(quest);
        std::ranges::stable_sort(*_quests, ComesBefore);
    }
    // The loading flag is cleared and the queue is taken out before the calls, so a callback may
    // itself ask for the list again.
    engine::CallAll(std::exchange(_onQuestList, {}), GetQuestList());
}

void Category::UpdateQuests(const QuestList& quests) {
    if (!_quests)
        return;  // they come with the list
    for (const QuestToDo& quest : quests)
        if (QuestToDo* known = Find(quest.Id))
            *known = quest;
        else
            _quests->push_back(quest);
    SetDirtyQuests();
}

void Category::UpdateQuestProceed(const Messages::NotifyQuestProceed& message) {
    if (QuestToDo* quest = Find(message.QuestId)) {
        quest->Progress = message.Progress;
        quest->Finished = message.Finished;
        SetDirtyQuests();
    }
}

void Category::SetQuestRewardResults(const Messages::QuestRewardResults& message) {
    if (QuestToDo* quest = Find(message.QuestId)) {
        quest->Progress = quest->GoalCount;
        quest->Finished = true;
        SetDirtyQuests();
    }
}

// The pointer is good only until the list grows, is sorted or is replaced.
QuestToDo* Category::Find(std::string_view questId) {
    if (!_quests)
        return nullptr;
    const auto found = std::ranges::find_if(*_quests, [&](const QuestToDo& quest) { return quest.Id == questId; });
    return found == _quests->end() ? nullptr : &*found;
}

// Needs a list; the callers get here only when there is one. Sorting moves the quests, so pointers
// from Find must not be used afterwards.
void Category::SetDirtyQuests() {
    std::ranges::stable_sort(*_quests, ComesBefore);
    Changed(*this);
}

bool Category::HasReward() const {
    return std::ranges::any_of(
        GetQuestList(), [](const QuestToDo& quest) { return !quest.Finished && quest.Progress == quest.GoalCount; });
}

bool Category::HasNotification() const {
    // Until the list is fetched the count from the announcement has to do; from then on the list
    // and the score rewards decide.
    return _quests ? HasReward() || HasScoreReward : _unreceivedCount > 0;
}

// Missing or zero points, experience and money are left out, friendship is listed whatever its
// amount. The parts are joined by two spaces.
std::string Util::RewardToString(const Messages::RewardInfo& reward) {
    std::vector<std::string> parts;
    if (reward.SkillPoints.value_or(0) >= 1)
        parts.push_back(engine::Concat("[icon=icon_sp] ", *reward.SkillPoints));
    if (reward.Exp.value_or(0) >= 1)
        parts.push_back(engine::Concat("[icon=icon_exp] ", *reward.Exp));
    if (reward.Currency)
        for (const auto& [currency, amount] : *reward.Currency)
            if (amount > 0)
                parts.push_back(CurrencyText::CurrencyFormat(amount, currency));
    if (reward.FriendshipPoint)
        for (const auto& [faction, points] : *reward.FriendshipPoint)
            parts.push_back(T::Format("[icon={0}] {1:N0}", IconMap::Get(faction), points));
    return T::Format("{0:l:{}|  }", parts);
}
}
