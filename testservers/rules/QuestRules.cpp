/*
 * Counts what players do towards their quests and pays for those that are done. The quest table
 * says which quests there are, the deeds say what each asks for, and a record per player holds his
 * progress. A deed raises progress up to the goal, but a quest is finished only when the player
 * asks for its reward, which also starts the next one. Finished quests add up to a score per
 * category, with rewards at certain steps that are claimed separately.
 */
#include "testservers/rules/QuestRules.h"

#include <algorithm>

#include "gamedata/Quests.h"
#include "messages/progression/Quest.h"
#include "messages/progression/Rewarded.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"
#include "testservers/rules/ProgressionRules.h"

using R7Network::PacketHeader;
using Shared::Economy::Currency;
using Shared::Quest::QuestType;

namespace TestServers {
namespace {
constexpr int Score = 50;  // of each quest

// What a quest asks for.
struct Deeds {
    std::string Deed;
    // Any one of these counts. With "branch" and "stone" here, either raises the same progress by
    // one.
    std::vector<std::string> Of;  // to what; all the same when there is nothing
    int Count = 1;
    REFLECTED
};
REFLECT(Deeds, Deed, Of, Count)

Messages::RewardInfo QuestReward() {
    Messages::RewardInfo reward{.Exp = 120, .QuestScore = Score};
    reward.Currency.emplace()[Currency::TStone] = 200;
    return reward;
}
}

// Both tables are read once and shared by all players. Each quest needs an entry with its id among
// the goals, because GoalOf and OnDeed look it up with no fallback.
struct QuestRules::Data {
    Yaml::QuestsYml Quests = World::Read<Yaml::QuestsYml>("/assets/quests/quests_for_client");
    engine::OrderedMap<std::string, Deeds> Goals = World::Read<engine::OrderedMap<std::string, Deeds>>("/deeds");
};

// Defined here because the header only declares Data, and unique_ptr needs the whole type to
// delete it.
QuestRules::~QuestRules() = default;

QuestRules::QuestRules(GameServer& server, ProgressionRules& progression)
    : _server(server), _progression(progression), _data(new Data) {
    server.On<Messages::GetQuests>(
        [this](Session& session, const Messages::GetQuests& request, const PacketHeader& header) {
            Messages::Quests quests{.Category = request.Category};
            for (const auto& [id, row] : _data->Quests) {
                if (row.Category != request.Category)
                    continue;
                const Quest& quest = Of(session).Quests[id];
                quests.Todos.push_back({.Id = id,
                                        .Progress = quest.Progress,
                                        .GoalCount = GoalOf(id),
                                        .Finished = quest.Finished,
                                        .Reward = QuestReward()});
                // Breaks after adding the open chapter, so the player sees the finished ones and
                // the current one. With the first finished and the second open, a third isn't
                // listed.
                if (row.QuestType == QuestType::Once && !quest.Finished)
                    break;  // the story hasn't come farther
            }
            session.Send(quests, header.Seq);
        });
    server.On<Messages::RequestQuestReward>(
        [this](Session& session, const Messages::RequestQuestReward& request, const PacketHeader& header) {
            // Finish sends the answer itself when it succeeds, so only the failure is answered
            // here.
            if (!Finish(session, request.QuestId, header.Seq))
                session.Refuse("받을 보상이 없습니다.", header.Seq);
        });
    server.On<Messages::GetQuestState>(
        [this](Session& session, const Messages::GetQuestState& request, const PacketHeader& header) {
            using State = Shared::Quest::QuestState;
            Messages::QuestState answer;
            for (const std::string& id : request.QuestIds) {
                const Quest& quest = Of(session).Quests[id];
                // The order matters. An unknown id must be caught before GoalOf is asked for it,
                // and a finished quest keeps its full progress, so it would otherwise look as if
                // its reward were still waiting.
                answer.States[id] = !_data->Quests.Find(id)        ? State::Invalid
                                    : quest.Finished               ? State::Finished
                                    : quest.Progress >= GoalOf(id) ? State::ReachTheGoal
                                                                   : State::WorkInProgress;
            }
            session.Send(answer, header.Seq);
        });
    server.On<Messages::CustomQuestEvent>(
        [this](Session& session, const Messages::CustomQuestEvent& event, const PacketHeader&) {
            // Passed on as a deed, not counted here, so a goal with the deed "event" can name the
            // keyword under Of.
            _server.Did(session, "event", event.Keyword);
        });
    AnswerScores();
}

// Makes an empty record at the first call. The map keeps references valid while other players are
// added, so callers may hold on to the result.
QuestRules::Player& QuestRules::Of(const Session& session) {
    return _players[session.PlayerId];
}

int QuestRules::GoalOf(const std::string& quest) const {
    return _data->Goals.At(quest).Count;
}

void QuestRules::OnEnter(Session& session) {
    using Shared::Faction::FactionType;
    Messages::QuestCategories categories;
    categories.Categories = {
        {.Category = "story", .Name = ServerText::MessageId("이야기"), .Faction = FactionType::TheFirm},
        {.Category = "daily", .Name = ServerText::MessageId("오늘 할 일"), .Faction = FactionType::RescueTf},
        {.Category = "weekly",
         .Name = ServerText::MessageId("이번 주"),
         .Faction = FactionType::ChamberOfPioneer,
         .Season = "rainy"}};
    // Keeps the first category only, so the story has to stay at the head of the list.
    if (_server.IsOnTheWayHome(session.PlayerId))
        categories.Categories.resize(1);  // his story begins, while the rest needs people and animals
    session.Send(categories);
    for (const auto& category : categories.Categories)
        Start(session, category.Category);
}

// The first one of that kind which is still open.
void QuestRules::Start(Session& session, const std::string& category) {
    // Open means unfinished, so a quest whose goal is reached but whose reward isn't claimed is
    // sent again with its progress. Nothing is sent when all of the category are finished.
    for (const auto& [id, row] : _data->Quests)
        if (const Quest& quest = Of(session).Quests[id]; row.Category == category && !quest.Finished)
            return session.Send(Messages::QuestStarted{
                category, {{.Id = id, .Progress = quest.Progress, .GoalCount = GoalOf(id), .Reward = QuestReward()}}});
}

// Of a chapter only the first open quest goes on, of other categories all.
void QuestRules::OnDeed(Session& session, const std::string& deed, const std::string& what) {
    bool isStoryOpen = true;
    for (const auto& [id, row] : _data->Quests) {
        Quest& quest = Of(session).Quests[id];
        const bool isStory = row.QuestType == QuestType::Once;
        // The exchange is reached only by an unfinished story quest: the first one gets true and
        // goes on, the later ones get false and are skipped. One flag serves all Once quests,
        // whatever their category. A chapter that has reached its goal still holds the flag, so
        // the next one counts nothing until the reward is claimed.
        if (quest.Finished || (isStory && !std::exchange(isStoryOpen, false)))
            continue;
        const Deeds& goal = _data->Goals.At(id);
        const bool isMeant = goal.Deed == deed && (goal.Of.empty() || std::ranges::count(goal.Of, what) > 0);
        // Progress never passes the goal. With a goal of 3, the third deed reports 3 of 3 and a
        // fourth changes and sends nothing.
        if (!isMeant || quest.Progress >= goal.Count)
            continue;
        ++quest.Progress;
        session.Send(Messages::NotifyQuestProceed{id, quest.Progress, goal.Count, quest.Finished});
    }
}

bool QuestRules::Finish(Session& session, const std::string& id, std::uint32_t request) {
    const Yaml::QuestYml* row = _data->Quests.Find(id);
    Quest& quest = Of(session).Quests[id];
    // The row is tested first, so GoalOf isn't asked for an unknown quest.
    if (!row || quest.Finished || quest.Progress < GoalOf(id))
        return false;
    // Set before the rest: ScoresOf then counts this quest in the answer, Start moves on to the
    // next, and a second request is refused.
    quest.Finished = true;
    const Messages::RewardInfo reward = QuestReward();
    session.Send(Messages::QuestRewardResults{row->Category, id, reward, ScoresOf(session, row->Category)}, request);
    _progression.Pay(session, reward);
    Start(session, row->Category);
    return true;
}

// --- The score of all quests of a category, which has rewards of its own

Messages::QuestScoreInfos QuestRules::ScoresOf(const Session& session, const std::string& category) {
    using State = Shared::Quest::QuestScoreRewardState;
    Player& player = Of(session);
    Messages::QuestScoreInfos infos{.Category = category};
    // The score is added up anew from the finished quests and stored nowhere, so it can't drift
    // from them.
    for (const auto& [id, row] : _data->Quests)
        if (row.Category == category && player.Quests[id].Finished)
            infos.CurQuestScore += Score;
    // At 50 points a quest, the steps need 1, 2 and 4 finished quests, and each pays as much
    // T-Stone as its score. With two finished the score is 100: the first two steps are available,
    // the third is not. Taken is tested first because the score stays above a step after it was
    // claimed.
    for (const int score : {50, 100, 200}) {
        const State state = player.TakenScores.contains({category, score}) ? State::Taken
                            : infos.CurQuestScore >= score                 ? State::Available
                                                                           : State::NotAvailable;
        infos.QuestScoreRewards.push_back({score, Money(score, Currency::TStone), state});
    }
    return infos;
}

void QuestRules::AnswerScores() {
    _server.On<Messages::GetQuestScoreInfos>(
        [this](Session& session, const Messages::GetQuestScoreInfos& request, const PacketHeader& header) {
            session.Send(ScoresOf(session, request.Category), header.Seq);
        });
    _server.On<Messages::RequestQuestScoreReward>(
        [this](Session& session, const Messages::RequestQuestScoreReward& request, const PacketHeader& header) {
            const auto rewards = ScoresOf(session, request.Category).QuestScoreRewards;
            const auto wanted = std::ranges::find(rewards, request.Score, &Messages::QuestScoreReward::QuestScore);
            // A score that is none of the steps is refused just like one that is out of reach or
            // already taken.
            if (wanted == rewards.end() || wanted->State != Shared::Quest::QuestScoreRewardState::Available)
                return session.Refuse("받을 보상이 없습니다.", header.Seq);
            // Noted before the answer is made, so that the new list shows this step as taken.
            Of(session).TakenScores.emplace(request.Category, request.Score);
            _server.Things().Earn(session, wanted->Money.Currency, wanted->Money.Amount);
            session.Send(ScoresOf(session, request.Category), header.Seq);
        });
}
}
