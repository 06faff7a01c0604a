/*
 * Keeps for each player the points with his factions, his missions and his running support
 * requests, and answers the messages about them. The constructor registers the handlers; deeds,
 * polls and deliveries all lead into GoOn, which finds an open step through FindOpenStep and hands
 * it to Proceed, and the last step leads to Complete, which pays. Player state is made on first
 * use by Of, while the job lists in Data are shared by everyone. A mission has to be offered and
 * then accepted before anything moves it on.
 */
#include "testservers/rules/FactionRules.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>

#include "engine/text/Concat.h"
#include "gamedata/Factions.h"
#include "gamedata/InteractionVerbs.h"
#include "gamedata/Prototypes.h"
#include "messages/buildings/Cost.h"
#include "messages/progression/Faction.h"
#include "messages/progression/FactionDelivery.h"
#include "messages/progression/Mission.h"
#include "messages/progression/Rewarded.h"
#include "messages/progression/SupportRequest.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/World.h"
#include "testservers/rules/ProgressionRules.h"

using R7Network::PacketHeader;
using Shared::Economy::Currency;
using Shared::Faction::FactionType;
using Todo = Shared::Faction::MissionTodoType;

namespace TestServers {
namespace {
constexpr double SecondsPerStep = 10;  // where there is something to look after
constexpr int MostShuffles = 3;
constexpr double ShuffleReturns = 3600;  // seconds; as the constants say
constexpr int ImmediateCost = 5, RechargeCost = 10;
constexpr int DailyGems = 3;    // for the first mission of the day
constexpr int MostBonuses = 5;  // of one day

// Gives the next boundary between days, strictly after now: 2.4 days gives 3, and exactly 3 gives
// 4. A limit set to this value has therefore always still to come.
double EndOfDay(double now) {
    return (std::floor(now / Day) + 1) * Day;
}

struct Prize {
    // Has to be a key of the prototype data with at least one entry, because RewardsOf takes the
    // front one to describe the prize.
    std::string PrototypeId;
    int Level = 1;
    int Count = 1;
    REFLECTED
};
REFLECT(Prize, PrototypeId, Level, Count)

struct Step {
    // Also the key by which DeedOf finds this step again, so two steps with one label share the
    // deed of the first.
    std::string Label;
    Shared::Faction::MissionTodoType Type{};
    int Goal = 1;
    // Counts only with exactly two numbers, x and y. With any other length the step has no
    // destination, and OnPoll takes him to be there wherever he is.
    std::vector<int> Destination;
    // Lets the step advance while earlier ones are still open; otherwise it waits until all before
    // it are done.
    bool WithPrevious = false;
    // Left empty, it means the usual delivery, wood.
    std::string Tag;   // of what is to be delivered
    std::string Deed;  // that alone brings it on
    REFLECTED
};
REFLECT(Step, Label, Type, Goal, Destination, WithPrevious, Tag, Deed)

struct Job {
    FactionType Faction{};
    std::string Subject;
    std::string Description;
    std::vector<Step> Todos;
    // Seconds from acceptance; 0 means that the mission never runs out.
    int TimeLimit = 0;
    int Friendship = 0;
    int Stones = 0;
    int Exp = 0;
    // Friendship points on top of the usual ones, granted for as long as the player has bonuses
    // left that day; 0 offers none.
    int Bonus = 0;
    std::vector<Prize> Items;
    REFLECTED
};
REFLECT(Job, Faction, Subject, Description, Todos, TimeLimit, Friendship, Stones, Exp, Bonus, Items)

struct Support {
    std::string Id;
    FactionType Faction{};
    std::string Name;
    int Level = 1;
    int Fee = 0;
    // Seconds from the request until the rewards can be fetched.
    int Duration = 0;
    std::vector<Prize> Items;
    int Stones = 0;
    std::vector<Prize> RandomItems;
    REFLECTED
};
REFLECT(Support, Id, Faction, Name, Level, Fee, Duration, Items, Stones, RandomItems)

struct Jobs {
    // The position in this list becomes the mission's id, and WantedBy turns the id back into the
    // position. Order also decides which job Offer finds first.
    std::vector<Job> Missions;
    std::vector<Support> SupportRequests;
    REFLECTED
};
REFLECT(Jobs, Missions, SupportRequests)

std::vector<Messages::RewardItem> ItemsOf(const std::vector<Prize>& prizes) {
    std::vector<Messages::RewardItem> items;
    for (const Prize& prize : prizes)
        items.push_back({.PrototypeId = prize.PrototypeId, .Level = prize.Level, .Count = prize.Count});
    return items;
}

constexpr int StoreType = 6047, RadioType = 6048;
constexpr const char* UsualDelivery = "wood";

// The first one that isn't done, and those that can be done beside it. Null when none of them is meant.
template <class IsMeant>
Messages::MissionToDo* FindOpenStep(Messages::Mission& mission, const IsMeant& isMeant) {
    // Until AcceptMission sets the start, nothing in the mission is open, whatever happens.
    if (!mission.StartedAt)
        return nullptr;
    bool isAnyOpen = false;
    // Take A done, B open, C beside B, and D after C. If B isn't meant, C is still looked at, but
    // D ends the search because something before it is open. Once set, the flag stays, so a
    // finished C wouldn't let D begin before B is done.
    for (Messages::MissionToDo& step : mission.Todos) {
        if (isAnyOpen && step.Order != Shared::Faction::MissionTodoOrder::StartWithPrev)
            return nullptr;
        const bool isOpen = step.Progress < step.GoalCount;
        if (isOpen && isMeant(step))
            return &step;
        isAnyOpen |= isOpen;
    }
    return nullptr;
}

bool IsDelivery(const Messages::MissionToDo& step) {
    return step.Type == Todo::Delivery;
}

// What a player starts with. Of puts the points to 0 for a newcomer, who still knows these four
// factions.
constexpr std::pair<FactionType, int> StartPoints[] = {{FactionType::RescueTf, 260},
                                                       {FactionType::TheFirm, 120},
                                                       {FactionType::ChlorophylForum, 40},
                                                       {FactionType::Lama, 20}};
}

// Read once, when the rules are constructed. Missions and support requests refer to it by id or by
// pointer, so the lists must not change while the rules live.
struct FactionRules::Data {
    Jobs All = World::Read<Jobs>("/missions");
    Yaml::Factions Factions = World::Read<Yaml::Factions>("/assets/factions");
    Yaml::PrototypeYaml Prototypes = World::Read<Yaml::PrototypeYaml>("/assets/item/prototype_data");

    // Counts the thresholds reached and adds one, up to the number of thresholds. With 100, 200
    // and 300, 99 points are level 1, 100 are level 2, and 200 or more are level 3. The thresholds
    // have to be in ascending order.
    int LevelAt(FactionType type, int points) const {
        const auto& thresholds = Factions.At(type).LevelThresholds;
        const auto reached = std::ranges::upper_bound(thresholds, points) - thresholds.begin();
        return std::min(static_cast<int>(reached) + 1, static_cast<int>(thresholds.size()));
    }

    // Describes prizes for display, while ItemsOf makes what is really handed out. Both have to be
    // given the same list for the player to receive what he was shown.
    Messages::SupportRewards RewardsOf(const std::vector<Prize>& prizes, int stones) const {
        Messages::SupportRewards rewards;
        for (const Prize& prize : prizes) {
            const Yaml::Prototype& prototype = Prototypes.At(prize.PrototypeId).front();
            rewards.Items.push_back({{.Id = prize.PrototypeId,
                                      .Name = ServerText::MessageId(std::string(prototype.Name)),
                                      .Icon = prototype.Icon,
                                      .Prototype = prize.PrototypeId,
                                      .Level = prize.Level,
                                      .OriginalLevel = prize.Level,
                                      .ColorR = prototype.ColorR,
                                      .ColorG = prototype.ColorG,
                                      .ColorB = prototype.ColorB},
                                     prize.Count});
        }
        // No entry at all for zero, which is how the random rewards are passed.
        if (stones > 0)
            rewards.Moneys.push_back({stones, Currency::TStone});
        return rewards;
    }
};

struct FactionRules::Player {
    std::map<FactionType, int> Points{std::begin(StartPoints), std::end(StartPoints)};  // of those that he has met
    // When each faction has a new mission for him. Every faction in Points needs an entry here, as
    // SendFactions reads it with at(), which throws without one.
    std::map<FactionType, double> AvailableAt;
    // At most one for each faction, which Offer sees to. Searches by faction rely on that.
    std::vector<Messages::Mission> Missions;
    std::set<std::string> Done;             // missions, by id
    // An entry stays after its time is over, until the rewards are fetched or the request is
    // cancelled, and blocks other requests to the same faction for that long.
    std::map<std::string, double> Support;  // when those that run are done
    int Shuffles = MostShuffles;
    // When the shuffle now coming back began to do so. Empty before the first use and after a
    // recharge.
    std::optional<double> ShuffleAt;
    double DailyAt = 0;  // when the first mission of the day brings gems again
    // Means something only before BonusesReturnAt; after that BonusesLeft ignores it and gives the
    // full number.
    int Bonuses = 0;     // that are left until then
    double BonusesReturnAt = 0;

    int BonusesLeft(double now) const { return now < BonusesReturnAt ? Bonuses : MostBonuses; }
    // Needs at least one bonus left. The count has to be worked out before the new end of day is
    // set, or yesterday's remainder would be taken for today's. The first bonus of a day leaves 4,
    // the fifth leaves 0.
    void TakeBonus(double now) {
        Bonuses = BonusesLeft(now) - 1;
        BonusesReturnAt = EndOfDay(now);
    }

    bool HasShuffle(double now) {  // after those that have come back by now
        if (ShuffleAt) {
            // With none left, a start at 1000 and now at 8500, two whole hours have passed: there
            // are 2 shuffles, and the start moves to 8200, so the 300 seconds already waited
            // aren't lost.
            const double back = std::floor((now - *ShuffleAt) / ShuffleReturns);
            Shuffles = static_cast<int>(std::min<double>(MostShuffles, Shuffles + back));
            // With all of them back there is nothing to wait for, so the clock follows now and the
            // next use begins a full hour.
            ShuffleAt = Shuffles == MostShuffles ? now : *ShuffleAt + back * ShuffleReturns;
        }
        return Shuffles > 0;
    }
    // Call it right after HasShuffle has said yes. That keeps the count from going below zero, and
    // brings the clock up to date, since a start that is already set is kept here.
    void TakeShuffle(double now) {
        --Shuffles;
        ShuffleAt = ShuffleAt.value_or(now);
    }
};

FactionRules::FactionRules(GameServer& server, ProgressionRules& progression)
    : _server(server), _progression(progression), _data(new Data) {
    // The handlers hold this object by pointer, so it has to live as long as the server may call
    // them.
    server.On<Messages::GetFactions>(
        [this](Session& session, const Messages::GetFactions&, const PacketHeader&) { SendFactions(session); });
    server.On<Messages::ActivateFaction>(
        [this](Session& session, const Messages::ActivateFaction& request, const PacketHeader&) {
            // Activating a faction again changes neither its points nor its waiting time. A new
            // one begins with 0 points, and both maps get their entry together.
            Of(session).Points.try_emplace(request.Faction);
            Of(session).AvailableAt.try_emplace(request.Faction, _server.Now());
            SendFactions(session);
        });
    AnswerMissions();
    AnswerWishes();
    AnswerDeliveries();
    AnswerSupportRequests();
}

// Data and Player are defined in this file, so the members that own them can be destroyed only
// here, where both types are complete.
FactionRules::~FactionRules() = default;

// Makes the state of a player on his first request. Code that shouldn't create any, such as GoOn
// and EndOverdueMissions, searches _players instead.
FactionRules::Player& FactionRules::Of(const Session& session) {
    auto& player = _players[session.PlayerId];
    if (!player) {
        player = std::make_unique<Player>();
        for (auto& [type, points] : player->Points) {
            // A second in the past, because a mission is offered only where this time is strictly
            // before now.
            player->AvailableAt[type] = _server.Now() - 1;
            if (Character::IsNewcomer(session.PlayerId))
                points = 0;
        }
    }
    return *player;
}

// After a gain, the points have to be updated before this is called; pointBefore then carries the
// old value, and is set for the changed faction alone.
void FactionRules::SendFactions(Session& session, FactionType changed, int pointBefore) {
    const Player& player = Of(session);
    Messages::Factions factions{.DailyMissionAvailableAt = player.DailyAt};
    for (const auto& [type, points] : player.Points) {
        Messages::Faction& faction = factions._Factions.emplace_back(
            Messages::Faction{type, points, _data->LevelAt(type, points), player.AvailableAt.at(type)});
        if (type == changed)
            faction.PointBefore = pointBefore;
    }
    session.Send(factions);
}

// --- Missions

Messages::MissionInfos FactionRules::InfosOf(const Player& player) const {
    // The missions are copied, so the bonus figures filled in below go into the message and leave
    // the player's own missions as they are.
    Messages::MissionInfos infos{.Missions = player.Missions,
                                 .ShuffleCount = static_cast<std::uint8_t>(player.Shuffles),
                                 .ShuffleAt = player.ShuffleAt};
    for (const auto& [type, at] : player.AvailableAt)
        infos.MissionActivatesAt[type] = at;
    for (Messages::Mission& mission : infos.Missions)
        if (auto& bonus = mission.BonusReward) {
            // Worked out at each sending, since the number left and the end of the day change
            // while a mission waits.
            bonus->LeftCount = player.BonusesLeft(_server.Now());
            bonus->ValidUntil = EndOfDay(_server.Now());
        }
    return infos;
}

// Gives the first job of the faction that isn't notThis, or nothing if there is no other. If a
// faction has jobs 0 and 4, he is offered mission_0; shuffled, it becomes mission_4, and shuffled
// again, mission_0. Finished missions can come again, as Done isn't asked.
void FactionRules::Offer(Player& player, FactionType type, const std::string& notThis) const {
    if (std::ranges::count(player.Missions, type, &Messages::Mission::Faction))
        return;
    const auto& jobs = _data->All.Missions;
    for (std::size_t i = 0; i < jobs.size(); ++i) {
        const Job& job = jobs[i];
        const std::string id = engine::Concat("mission_", i);
        if (job.Faction != type || id == notThis)
            continue;
        Messages::Mission& mission =
            player.Missions.emplace_back(Messages::Mission{.Id = id,
                                                           .RegionId = GameServer::HomeId,
                                                           .Faction = type,
                                                           .Subject = ServerText::MessageId(job.Subject),
                                                           .Description = ServerText::MessageId(job.Description)});
        for (const Step& step : job.Todos) {
            using Shared::Faction::MissionTodoOrder;
            // The id takes the number of steps before this one is added, so the first step of
            // mission_2 is mission_2_0. One step is made for each in the job, in the same order,
            // and WantedBy counts on that.
            Messages::MissionToDo& todo = mission.Todos.emplace_back(Messages::MissionToDo{
                .Id = engine::Concat(id, '_', mission.Todos.size()),
                .Type = step.Type,
                .Label = ServerText::MessageId(step.Label),
                .Order = step.WithPrevious ? MissionTodoOrder::StartWithPrev : MissionTodoOrder::StartAfterPrev,
                .GoalCount = step.Goal});
            if (step.Destination.size() == 2)
                todo.Destination = {step.Destination[0], step.Destination[1]};
        }
        // Left unset without a limit, so that neither EndOverdueMissions nor the cheat touches the
        // mission.
        if (job.TimeLimit > 0)
            mission.TimeLimit = job.TimeLimit;
        Messages::RewardInfo& reward = mission.Reward.emplace();
        reward.Exp = job.Exp;
        // Set even when the job gives 0 points, because Complete reads it without asking whether
        // it is there.
        reward.FriendshipPoint.emplace()[type] = job.Friendship;
        if (job.Stones > 0)
            reward.Currency.emplace()[Currency::TStone] = job.Stones;
        if (!job.Items.empty())
            reward.Items = ItemsOf(job.Items);
        if (job.Bonus > 0) {
            auto& bonus = mission.BonusReward.emplace(Messages::MissionBonusReward{.MaxCount = MostBonuses});
            bonus.Rewards.FriendshipPoint.emplace()[type] = job.Bonus;
        }
        return;
    }
}

void FactionRules::Proceed(Session& session, Player& player, Messages::Mission& mission, Messages::MissionToDo& step) {
    ++step.Progress;
    // Complete gets a copy because it erases the mission from the player's list, which would leave
    // it with a dangling reference. For the same reason neither mission nor step may be used after
    // this call.
    if (std::ranges::all_of(mission.Todos, [](const auto& todo) { return todo.Progress >= todo.GoalCount; }))
        return Complete(session, player, Messages::Mission(mission));
    session.Send(InfosOf(player));
    // This step may have ended a delivery or opened the next one, which changes what TagsNeeded
    // answers.
    _server.Things().TellNeeded(session);
}

void FactionRules::Complete(Session& session, Player& player, const Messages::Mission& done) {
    const FactionType type = done.Faction;
    // Has to go before the faction can offer another, as Offer passes over a faction that still
    // has a mission.
    std::erase_if(player.Missions, [&](const Messages::Mission& mission) { return mission.Id == done.Id; });
    player.Done.insert(done.Id);
    // The wait for the next mission runs from completion, not from acceptance.
    player.AvailableAt[type] = _server.Now() + _data->Factions.At(type).Cooltime;
    // Taken before both gains, the usual and the bonus, so that the message and the levels below
    // cover their sum.
    const int before = player.Points[type];
    player.Points[type] += done.Reward->FriendshipPoint->Get(type);
    const Messages::RewardInfo bonus = TakeBonus(player, done);
    player.Points[type] += bonus.FriendshipPoint ? bonus.FriendshipPoint->Get(type) : 0;
    _server.Things().Receive(session, bonus);
    _progression.Pay(session, *done.Reward);
    session.Send(Messages::Rewarded{
        .Effect = Messages::MissionCompletedEffect{Shared::System::RewardEffect::MissionCompleted, done.Id, type},
        .Reward = *done.Reward});
    if (bonus.FriendshipPoint || bonus.Currency)
        session.Send(Messages::Rewarded{.Effect = Messages::DailyMissionCompletedEffect{}, .Reward = bonus});
    SendFactions(session, type, before);
    session.Send(InfosOf(player));
    _server.Things().TellNeeded(session);
    // One gain can pass several levels, and each has its own rewards: from level 2 to level 4,
    // Befriend is called for 3 and then for 4.
    for (int level = _data->LevelAt(type, before); level < _data->LevelAt(type, player.Points[type]);)
        Befriend(session, type, ++level);
    // Comes last, so whatever follows from this deed finds the mission gone and the new points in
    // place.
    _server.Did(session, "serve", std::to_string(static_cast<int>(type)));
}

// What comes on top: amity as long as any is left for today, and gems for the day's first mission.
Messages::RewardInfo FactionRules::TakeBonus(Player& player, const Messages::Mission& done) const {
    const double now = _server.Now();
    Messages::RewardInfo bonus;
    if (done.BonusReward && player.BonusesLeft(now) > 0) {
        bonus = done.BonusReward->Rewards;
        player.TakeBonus(now);
    }
    // DailyAt starts at 0, so the very first mission brings gems. One finished at 2.4 days moves
    // it to 3: another at 2.9 brings none, and one at exactly 3 does again.
    if (now >= player.DailyAt) {
        // Starts a new currency list. Nothing is lost by it, because the bonus that Offer makes
        // holds friendship points alone.
        bonus.Currency.emplace()[Currency::Gem] = DailyGems;
        player.DailyAt = EndOfDay(now);
    }
    return bonus;
}

// Better terms bring rewards of their own.
void FactionRules::Befriend(Session& session, FactionType type, int level) {
    const Yaml::Faction& faction = _data->Factions.At(type);
    // Levels count from 1 and the lists from 0, so level 2 takes the second entry.
    const auto index = static_cast<std::size_t>(level - 1);
    Messages::RewardInfo reward;
    // The rewards may be fewer than the levels. The reward then stays empty, but the new level is
    // still announced. The titles have to reach that far, as at() throws otherwise.
    if (index < faction.Rewards.size()) {
        for (const auto& [currency, amount] : faction.Rewards[index].Money)
            (reward.Currency ? *reward.Currency : reward.Currency.emplace())[currency] = amount;
        if (!faction.Rewards[index].TitleId.empty())
            reward.Titles = {faction.Rewards[index].TitleId};
    }
    _progression.Pay(session, reward);
    session.Send(Messages::Rewarded{
        .Effect = Messages::FactionLevelUpEffect{Shared::System::RewardEffect::FactionLevelUp, type,
                                                 ServerText::MessageId(std::string(faction.Titles.at(index)))},
        .Reward = reward});
}

// What he does brings his missions on, and so does staying where there is something to look after.
void FactionRules::OnDeed(Session& session, const std::string& deed, const std::string&) {
    // Gathering and hunting are matched by the type of the step, other deeds by the name in the
    // job data. A step whose Deed is "gather" or "hunt" is therefore not found by that name.
    if (deed == "gather")
        GoOn(session, [](const auto& step) { return step.Type == Todo::Collect || step.Type == Todo::GetItem; });
    else if (deed == "hunt")
        GoOn(session, [](const auto& step) { return step.Type == Todo::Hunt; });
    else
        GoOn(session, [&](const auto& step) { return DeedOf(step) == deed; });
}

// Whoever is too late can ask for another one.
void FactionRules::EndOverdueMissions() {
    for (const auto& session : _server.Everybody())
        if (const auto player = _players.find(session->PlayerId); player != _players.end()) {
            const auto isOverdue = [now = _server.Now()](const Messages::Mission& mission) {
                // Started at 1000 with a limit of 600, a mission is still good at 1600 and ends at
                // the first poll after that. Missions not yet accepted don't run out.
                return mission.StartedAt && mission.TimeLimit && *mission.StartedAt + *mission.TimeLimit < now;
            };
            // Nothing is sent to those who lost no mission, as this runs at every poll.
            if (std::erase_if(player->second->Missions, isOverdue) == 0)
                continue;
            session->Refuse("제한 시간이 지나 임무가 끝났습니다.", 0);
            SendMissions(*session, 0);
            _server.Things().TellNeeded(*session);
        }
}

bool FactionRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    constexpr double Moment = 10;
    if (words.size() != 1 || words[0] != "hurry")
        return false;
    // Moves the start back so that ten seconds remain: at 5000 with a limit of 600, the start
    // becomes 4410 and the end 5010. The next poll after that ends the mission in the usual way.
    for (Messages::Mission& mission : Of(session).Missions)
        if (mission.StartedAt && mission.TimeLimit)
            mission.StartedAt = _server.Now() + Moment - *mission.TimeLimit;
    session.Send(Messages::OK{}, request);
    SendMissions(session, 0);
    return true;
}

void FactionRules::OnPoll() {
    EndOverdueMissions();
    if (_server.Now() < _nextStep)
        return;
    // Counted from now rather than from the time that was due, so a late poll isn't followed by
    // several rounds at once.
    _nextStep = _server.Now() + SecondsPerStep;
    for (const auto& session : _server.Players())
        GoOn(*session,
             [this, place = TileAt(_server.Places[session->PlayerId].Position)](const Messages::MissionToDo& step) {
                 // Measured along each axis, so the area is a square. From (100, 100), a
                 // destination at (107, 95) is near and one at (109, 100) isn't. Without a
                 // destination the way is zero, which counts as near.
                 constexpr int Near = 8;  // tiles
                 const Point2 way = step.Destination ? *step.Destination - place : Point2();
                 const bool isThere = std::abs(way.x) <= Near && std::abs(way.y) <= Near;
                 // A step with a deed waits for OnDeed; the others advance by one each round, so a
                 // goal of 3 takes three rounds of staying.
                 return isThere && DeedOf(step).empty() &&
                        (step.Type == Todo::ObjectFound || step.Type == Todo::PoiFound ||
                         step.Type == Todo::TraceObject || step.Type == Todo::CustomEvent);
             });
}

void FactionRules::GoOn(Session& session, const std::function<bool(const Messages::MissionToDo&)>& isMeant) {
    const auto player = _players.find(session.PlayerId);
    if (player == _players.end())
        return;
    // Moves one step of one mission by one, then stops. Going on with the loop would be wrong,
    // since Proceed may have erased a mission from this very list.
    for (Messages::Mission& mission : player->second->Missions)
        if (Messages::MissionToDo* open = FindOpenStep(mission, isMeant))
            return Proceed(session, *player->second, mission, *open);
}

// Missions are given out at the radio, and the camp's store takes what they ask for.
void FactionRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    using InteractionData::Interaction;
    const auto offer = [&touched](int verb) { touched.Interactions.push_back(verb); };
    if (touch.EntityType == RadioType) {
        offer(static_cast<int>(Interaction::AcceptMission));
        offer(static_cast<int>(Interaction::CancelAllMissions));
    } else if (touch.EntityType == StoreType) {
        // The verb is the first delivery verb plus the number of the faction, so both enumerations
        // have to keep the same order. It is offered for every faction he has met; DeliverItems
        // refuses where nothing is wanted.
        for (const auto& [type, points] : Of(session).Points)
            offer(static_cast<int>(Interaction::DeliveryChlorophylForum) + static_cast<int>(type));
    }
}

// What has to be done in this step; empty where being there is enough.
std::string FactionRules::DeedOf(const Messages::MissionToDo& step) const {
    // The step in the mission doesn't carry its deed, so it is looked up in the jobs by label.
    for (const Job& job : _data->All.Missions)
        for (const Step& known : job.Todos)
            if (step.Label == known.Label)
                return known.Deed;
    return {};
}

// What the open step of a mission asks for.
std::string FactionRules::WantedBy(const Messages::Mission& mission) const {
    // Skips the 8 characters of the prefix, so "mission_12" gives 12. It has to match the way
    // Offer builds the id.
    const auto index = static_cast<std::size_t>(std::atoi(mission.Id.c_str() + std::string_view("mission_").size()));
    const auto& steps = _data->All.Missions.at(index).Todos;
    // Job and mission have the same steps in the same order, so one index serves both: progress
    // comes from the mission, the tag from the job.
    for (std::size_t i = 0; i < steps.size(); ++i)
        if (IsDelivery(mission.Todos[i]) && mission.Todos[i].Progress < mission.Todos[i].GoalCount)
            return steps[i].Tag.empty() ? UsualDelivery : steps[i].Tag;
    return UsualDelivery;
}

// The request is the number of the message being answered, or 0 when the list is sent unasked.
void FactionRules::SendMissions(Session& session, std::uint32_t request) {
    session.Send(InfosOf(Of(session)), request);
}

void FactionRules::AnswerMissions() {
    _server.On<Messages::GetMissions>([this](Session& session, const Messages::GetMissions&,
                                             const PacketHeader& header) { SendMissions(session, header.Seq); });
    _server.On<Messages::AcceptMission>(
        [this](Session& session, const Messages::AcceptMission& request, const PacketHeader& header) {
            // A mission that already runs keeps its start, so accepting it again doesn't extend
            // the time limit.
            for (Messages::Mission& mission : Of(session).Missions)
                if (mission.Id == request.MissionId && !mission.StartedAt)
                    mission.StartedAt = _server.Now();
            SendMissions(session, header.Seq);
            _server.Things().TellNeeded(session);
        });
    _server.On<Messages::CancelMission>(
        [this](Session& session, const Messages::CancelMission& request, const PacketHeader& header) {
            // The waiting time of the faction isn't touched, so he can ask for another mission at
            // once.
            std::erase_if(Of(session).Missions,
                          [&](const Messages::Mission& mission) { return mission.Id == request.MissionId; });
            session.Send(Messages::OK{}, header.Seq);
            _server.Things().TellNeeded(session);
        });
    _server.On<Messages::CheckSequenceMissionCleared>(
        [this](Session& session, const Messages::CheckSequenceMissionCleared& request, const PacketHeader& header) {
            session.Send(
                Messages::SequenceMissionCleared{request.MissionId, Of(session).Done.contains(request.MissionId)},
                header.Seq);
        });
    _server.On<Messages::ReportFactionProp>([this](Session& session, const Messages::ReportFactionProp&, const auto&) {
        GoOn(session, [](const auto& step) { return step.Type == Todo::ObjectFound; });
    });
}

// New missions come by themselves, for gems, or in place of others.
void FactionRules::AnswerWishes() {
    _server.On<Messages::RecommendMissions>(
        [this](Session& session, const Messages::RecommendMissions&, const PacketHeader& header) {
            Player& player = Of(session);
            // Factions that still have a mission are passed over inside Offer, so asking
            // repeatedly adds nothing.
            for (const auto& [type, at] : player.AvailableAt)
                if (at < _server.Now())
                    Offer(player, type);
            SendMissions(session, header.Seq);
        });
    _server.On<Messages::ShuffleMission>(
        [this](Session& session, const Messages::ShuffleMission& request, const PacketHeader& header) {
            Player& player = Of(session);
            const auto old = std::ranges::find(player.Missions, request.FactionType, &Messages::Mission::Faction);
            if (old == player.Missions.end() || old->StartedAt)
                return session.Refuse("이미 시작한 임무는 바꿀 수 없습니다.", header.Seq);
            // Copied, because the erase below ends the life of the mission and the id is still
            // needed to avoid offering it again.
            const std::string id = old->Id;
            // Asked before anything is changed, so a refusal costs him neither the mission nor a
            // shuffle.
            if (!player.HasShuffle(_server.Now()))
                return session.Refuse("오늘은 더 바꿀 수 없습니다.", header.Seq);
            player.Missions.erase(old);
            player.TakeShuffle(_server.Now());
            Offer(player, request.FactionType, id);
            SendMissions(session, header.Seq);
        });
    _server.On<Messages::RechargeMissionShuffleCount>(
        [this](Session& session, const Messages::RechargeMissionShuffleCount&, const PacketHeader& header) {
            if (!_server.Things().Pay(session, Currency::Gem, RechargeCost))
                return session.Refuse("젬이 부족합니다.", header.Seq);
            // Fills up to the full number instead of adding to it: with 2 left, he has 3
            // afterwards.
            Of(session).Shuffles = MostShuffles;
            Of(session).ShuffleAt.reset();
            SendMissions(session, header.Seq);
        });
    _server.On<Messages::RecommendMissionImmediately>(
        [this](Session& session, const Messages::RecommendMissionImmediately& request, const PacketHeader& header) {
            Player& player = Of(session);
            // Gems are taken only while there is a wait to cut short. Asking for Points first
            // keeps the lookup from adding a time for a faction he hasn't met, which would then be
            // offered missions.
            if (player.Points.contains(request.FactionType) &&
                player.AvailableAt[request.FactionType] > _server.Now()) {
                if (!_server.Things().Pay(session, Currency::Gem, ImmediateCost))
                    return session.Refuse("젬이 부족합니다.", header.Seq);
                // Ends the wait itself, so he isn't charged a second time for it.
                player.AvailableAt[request.FactionType] = _server.Now() - 1;
                Offer(player, request.FactionType);
            }
            SendMissions(session, header.Seq);
        });
    _server.On<Messages::GetRecommendMissionCost>(
        [](Session& session, const Messages::GetRecommendMissionCost&, const PacketHeader& header) {
            session.Send(Messages::Costs{{{Currency::Gem, ImmediateCost}}}, header.Seq);
        });
    _server.On<Messages::GetRechargeShuffleCost>(
        [](Session& session, const Messages::GetRechargeShuffleCost&, const PacketHeader& header) {
            session.Send(Messages::Costs{{{Currency::Gem, RechargeCost}}}, header.Seq);
        });
}

void FactionRules::AnswerDeliveries() {
    // Whoever uses up what he has to deliver is asked first.
    _server.Things().TagsNeeded = [this](const Session& session) {
        std::vector<std::string> tags;
        // Only deliveries whose turn has come count. Two missions that want the same goods put
        // their tag in twice.
        for (Messages::Mission& mission : Of(session).Missions)
            if (FindOpenStep(mission, IsDelivery))
                tags.push_back(WantedBy(mission));
        return tags;
    };
    _server.On<Messages::GetFactionDeliveryCondition>(
        [this](Session& session, const Messages::GetFactionDeliveryCondition& request, const PacketHeader& header) {
            // Wood stands when the faction has no accepted mission.
            Messages::FactionDeliveryCondition wanted{request.FactionType, {.TagId = UsualDelivery}, 3};
            for (const Messages::Mission& mission : Of(session).Missions)
                if (mission.Faction == request.FactionType && mission.StartedAt)
                    wanted.Condition.TagId = WantedBy(mission);
            session.Send(wanted, header.Seq);
        });
    _server.On<Messages::DeliverItems>([this](Session& session, const Messages::DeliverItems& request,
                                              const PacketHeader& header) {
        Player& player = Of(session);
        const auto mission = std::ranges::find(player.Missions, request.FactionType, &Messages::Mission::Faction);
        const Messages::MissionToDo* wanted =
            mission == player.Missions.end() ? nullptr : FindOpenStep(*mission, IsDelivery);
        if (!wanted)
            return session.Refuse("지금은 받는 물건이 없습니다.", header.Seq);
        session.Send(Messages::OK{}, header.Seq);
        std::vector<std::string> ids = request.ItemIds;  // no more than are wanted
        // With a goal of 5 and 3 delivered, four ids are cut to two. The difference is always
        // above zero, because FindOpenStep returns only steps that aren't done.
        ids.resize(std::min<std::size_t>(ids.size(), static_cast<std::size_t>(wanted->GoalCount - wanted->Progress)));
        // Copied, since the last item may complete the mission and take the step that wanted
        // points to with it.
        const std::string id = wanted->Id;
        // Progress follows what was really taken, which can be less than he named.
        const std::size_t given = _server.Things().Take(session, ids).size();
        // Matching by id keeps the items from counting for a delivery to another faction.
        for (std::size_t i = 0; i < given; ++i)
            GoOn(session, [&](const Messages::MissionToDo& step) { return step.Id == id; });
    });
}

// --- Support requests

void FactionRules::AnswerSupportRequests() {
    // Returns a pointer into the job data, or null for an unknown id. It stays good after the
    // player's own entry is erased.
    const auto find = [this](const std::string& id) {
        const auto& all = _data->All.SupportRequests;
        const auto found = std::ranges::find(all, id, &Support::Id);
        return found == all.end() ? nullptr : &*found;
    };
    _server.On<Messages::GetSupportRequests>(
        [this](Session& session, const Messages::GetSupportRequests&, const PacketHeader& header) {
            const Player& player = Of(session);
            Messages::SupportRequests answer;
            for (const Support& support : _data->All.SupportRequests) {
                const auto running = player.Support.find(support.Id);
                // Until is set for a request that is over but not yet fetched as well, and then
                // lies in the past.
                answer.Requests.push_back(
                    {.RequestId = support.Id,
                     .Name = ServerText::MessageId(support.Name),
                     .FactionType = support.Faction,
                     .Fee = {support.Fee, Currency::TStone},
                     .Level = support.Level,
                     .Rewards = _data->RewardsOf(support.Items, support.Stones),
                     .RandomRewards = _data->RewardsOf(support.RandomItems, 0),
                     .Duration = support.Duration,
                     .Until = running == player.Support.end() ? std::nullopt : std::optional(running->second)});
            }
            session.Send(answer, header.Seq);
        });
    _server.On<Messages::SendFactionSupportRequest>(
        [this, find](Session& session, const Messages::SendFactionSupportRequest& request, const PacketHeader& header) {
            Player& player = Of(session);
            const Support* support = find(request.RequestId);
            // May be called only with a known support, which the order of the check below ensures.
            // The inner search can't fail, as only known ids are put into the player's list.
            const auto isSameFaction = [&](const auto& running) {
                return find(running.first)->Faction == support->Faction;
            };
            if (!support || std::ranges::any_of(player.Support, isSameFaction))
                return session.Refuse("지금은 요청할 수 없습니다.", header.Seq);
            // Comes after the other checks, so a refused request costs nothing.
            if (!_server.Things().Pay(session, Currency::TStone, support->Fee))
                return session.Refuse("티스톤이 모자랍니다.", header.Seq);
            const double until = player.Support[support->Id] = _server.Now() + support->Duration;
            session.Send(Messages::OK{}, header.Seq);
            session.Send(Messages::SupportRequestUpdated{support->Id, until});
        });
    _server.On<Messages::CancelSupportRequest>(
        [this, find](Session& session, const Messages::CancelSupportRequest& request, const PacketHeader& header) {
            // The fee goes back only if an entry was really erased, so cancelling twice pays once.
            // That also means the id is known and the search can't give null.
            if (Of(session).Support.erase(request.RequestId) > 0)
                _server.Things().Earn(session, Currency::TStone, find(request.RequestId)->Fee);
            session.Send(Messages::OK{}, header.Seq);
            session.Send(Messages::SupportRequestUpdated{request.RequestId, std::nullopt});
        });
    _server.On<Messages::AcceptSupportRewards>(
        [this, find](Session& session, const Messages::AcceptSupportRewards& request, const PacketHeader& header) {
            auto& running = Of(session).Support;
            const auto done = running.find(request.RequestId);
            const Support* support = find(request.RequestId);
            // The rewards can be had from the very second that the time is up.
            if (!support || done == running.end() || done->second > _server.Now())
                return session.Refuse("아직 지원이 끝나지 않았습니다.", header.Seq);
            // Erased before anything is handed out, so a repeated request is refused. The faction
            // is free for a new one from here on.
            running.erase(done);
            _server.Things().Receive(session, {.Currency = {{{Currency::TStone, support->Stones}}},
                                               .Items = ItemsOf(support->Items),
                                               .RandomItems = ItemsOf(support->RandomItems)});
            session.Send(Messages::OK{}, header.Seq);
            session.Send(Messages::AcceptedSupportRewards{_data->RewardsOf(support->Items, support->Stones),
                                                          _data->RewardsOf(support->RandomItems, 0)});
        });
}
}
