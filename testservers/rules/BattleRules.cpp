/*
 * Runs the fights between players and animals as timed turns. A request, a cheat or a threatening
 * animal leads to Begin, which makes a Fight; Reserve notes the player's orders in it, and OnPoll
 * lets the player and the animal act whenever their waiting times are over. Blows land later,
 * through _server.At, so those callbacks look the animal up again by its id. Players who share an
 * animal have a Fight each, while the animal's Enemy names the one it strikes, and LetGo passes it
 * on. A finished fight is marked IsOver and stays in _fights until the next poll, so lookups skip
 * it.
 */
#include "testservers/rules/BattleRules.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <iterator>

#include <glm/trigonometric.hpp>

#include "creatures/AnimalBehavior.h"
#include "gamedata/Animals.h"
#include "messages/entities/Attack.h"
#include "messages/entities/Battle.h"
#include "messages/entities/CombatActions.h"
#include "messages/entities/Damage.h"
#include "messages/entities/Death.h"
#include "messages/entities/PlayerNotices.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/World.h"
#include "testservers/rules/Fight.h"
#include "testservers/rules/FlightRules.h"
#include "testservers/rules/SurvivalRules.h"

using R7Network::PacketHeader;
using Shared::Battle::ActionGroup;
using Shared::Battle::AttackType;
using Shared::Battle::DamageEffects;
using Shared::Battle::DamageResult;

namespace TestServers {

namespace {
constexpr float RunSpeed = 480;  // of players, units a second
constexpr double Notice = 0.1;   // seconds between the word and the deed

// Here, alive and fighting nobody. An animal with an Enemy may still be joined by further players;
// CanFight decides that.
bool IsFree(const AnimalRules::Animal& animal) {
    return animal.IsHere && animal.Life > 0 && animal.Enemy.empty();
}

const Skill& SkillOf(GameServer& server, const Session& player) {
    return SkillWith(server.Things().AttackTypeOf(player.PlayerId));
}

// A point on the way from one to the other, that far before its end.
WorldPosition Before(const WorldPosition& from, const WorldPosition& to, float gap) {
    // With 500 units between them and a gap of 200 the share is 0.6, so the point lies 300 along
    // the way. A gap as long as the way or longer gives 0, the starting point, which also avoids
    // dividing by zero when both places are the same.
    const float distance = Distance(from, to), share = distance > gap ? (distance - gap) / distance : 0;
    return {std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)};
}
}

BattleRules::~BattleRules() = default;

// The handlers keep a pointer to this object, so it has to stay at its address for as long as the
// server may call them. The animal kinds are read once here; ReachOf needs their size.
BattleRules::BattleRules(GameServer& server, AnimalRules& animals, SurvivalRules& bodies)
    : _server(server),
      _animals(animals),
      _bodies(bodies),
      _kinds(std::make_unique<Yaml::AnimalYaml>(World::Read<Yaml::AnimalYaml>("/entity_types?category=animal"))) {
    server.On<Messages::GetActions>([this](Session& session, const Messages::GetActions&, const PacketHeader& header) {
        Messages::Actions actions;
        for (const ActionSet& action : ActionSets())
            actions.ActionSetAvailabilities[action.Id] = {true, action.Stamina};
        session.Send(actions, header.Seq);
        TellActions(session, FightOf(session).get());
    });
    // The deed is reported even if the fight is then refused. CanFight fails here for a dead
    // animal, or for one whose Enemy has no player's fight in this list; the two cases get
    // different answers. An animal that other players are fighting passes, and Begin joins them.
    server.On<Messages::EnterBattle>([this](Session& session, const Messages::EnterBattle& request,
                                            const PacketHeader& header) {
        _server.Did(session, "strike", request.EntityId);
        if (const Animal* enemy = _animals.Find(request.EntityId); enemy && !CanFight(*enemy))
            session.Refuse(enemy->Life > 0 ? "다른 상대와 싸우고 있습니다." : "이미 쓰러진 상대입니다.", header.Seq);
        else
            Begin(session, request.EntityId, false);
    });
    // Takes the first free animal within 1000 units in the order of the list, which need not be
    // the nearest.
    server.On<Messages::RequestAttack>([this](Session& session, const Messages::RequestAttack&, const auto&) {
        const WorldPosition place = _server.Places[session.PlayerId].Position;
        for (const Animal& animal : _animals.Animals())
            if (IsFree(animal) && Distance(_animals.PlaceOf(animal), place) < 1000)
                return Begin(session, animal.Look.EntityId, false);
    });
    // Without a fight the client is told at once that it is over. Otherwise the player starts to
    // run, and asking again while he runs changes nothing, so repeated requests can't put off his
    // escape.
    server.On<Messages::ExitBattle>([this](Session& session, const Messages::ExitBattle&, const auto&) {
        const auto fight = FightOf(session);
        if (!fight)
            session.Send(Messages::BattleEnded{.EntityId = session.PlayerId, .EventAt = _server.Now()});
        if (!fight || fight->LeavesAt > 0)
            return;
        session.Send(Messages::BattleLeaving{.EntityId = session.PlayerId, .EventAt = _server.Now()});
        Flee(*fight);
    });
    server.On<Messages::ResumeBattle>([this](Session& session, const Messages::ResumeBattle&, const auto&) {
        if (const auto fight = FightOf(session)) {
            const std::string enemy = fight->EnemyId;
            fight->IsOver = true;
            Begin(session, enemy, false);
        }
    });
    server.On<Messages::ChangePolicy>([this](Session& session, const Messages::ChangePolicy& request, const auto&) {
        if (const auto fight = FightOf(session)) {
            fight->Policy = request.Policy;
            session.Send(Messages::PolicyChanged{.EntityId = session.PlayerId,
                                                 .EventAt = _server.Now(),
                                                 .PolicyName = request.Policy,
                                                 .UseDirection = request.Policy == "careful"});
        }
    });
    // The direction is only confirmed to the client; nothing is kept, and Strike doesn't depend on
    // it.
    server.On<Messages::SelectAttackDirection>(
        [this](Session& session, const Messages::SelectAttackDirection& request, const PacketHeader& header) {
            session.Send(Messages::OK{}, header.Seq);
            session.Send(Messages::AttackDirectionSelected{
                .EntityId = session.PlayerId, .EventAt = _server.Now(), .Directions = {request.Direction}});
        });
    // OK says that the order has arrived, not that it is carried out: Reserve may still drop it,
    // for example while the action is cooling down.
    server.On<Messages::ReserveAction>(
        [this](Session& session, const Messages::ReserveAction& request, const PacketHeader& header) {
            const auto fight = FightOf(session);
            if (!fight)
                return session.Refuse("싸움이 이미 끝났습니다.", header.Seq);
            session.Send(Messages::OK{}, header.Seq);
            Reserve(*fight, request);
        });
}

// The unfinished fight of this session, or null. Begin refuses a second one, so there is at most
// one to find. The shared pointer keeps the fight alive for the caller even if OnPoll removes it
// from the list.
std::shared_ptr<Fight> BattleRules::FightOf(const Session& session) const {
    const auto found =
        std::ranges::find_if(_fights, [&](const auto& one) { return one->Player == &session && !one->IsOver; });
    return found == _fights.end() ? nullptr : *found;
}

// --- How it begins and ends

std::vector<std::shared_ptr<Fight>> BattleRules::FightsWith(const std::string& enemyId) const {
    std::vector<std::shared_ptr<Fight>> fights;
    std::ranges::copy_if(_fights, std::back_inserter(fights),
                         [&](const auto& one) { return one->EnemyId == enemyId && !one->IsOver && one->Player; });
    return fights;
}

// Pets fight alone; players may help each other.
bool BattleRules::CanFight(const Animal& enemy) const {
    return IsFree(enemy) || (enemy.IsHere && enemy.Life > 0 && !FightsWith(enemy.Look.EntityId).empty());
}

// Does nothing if the animal is gone or can't be fought, or if the player is dead or already
// fighting; callers such as the delayed attack in Threaten rely on these checks.
void BattleRules::Begin(Session& session, const std::string& enemyId, bool isAttacked) {
    Animal* enemy = _animals.Find(enemyId);
    if (!enemy || !CanFight(*enemy) || FightOf(session) || _bodies.Life(session) <= 0)
        return;
    const double now = _server.Now();
    // Must be asked before the new fight is added, or it would count itself and the first player
    // would look like a helper.
    const auto others = FightsWith(enemyId);
    if (others.empty())
        enemy->Enemy = session.PlayerId;
    const auto fight = _fights.emplace_back(std::make_shared<Fight>());
    fight->Player = &session;
    fight->PlayerId = session.PlayerId;
    fight->EnemyId = enemyId;
    fight->From = fight->To = _server.Places[session.PlayerId];
    fight->BusyUntil = now + 0.6;
    // Who is attacked gets the first blow: the animal may act after 0.3 seconds and he after 0.6.
    // If he attacks, the animal waits 1.4 seconds and he comes first.
    fight->EnemyBusyUntil = now + (isAttacked ? 0.3 : 1.4);
    session.Send(Messages::BattleBegun{.EntityId = session.PlayerId,
                                       .EventAt = now,
                                       .EnemyId = enemyId,
                                       .PolicyInfos = {{"balanced", 1}, {"careful", 1}, {"reckless", 1}},
                                       .StartDamaged = isAttacked});
    session.Send(Messages::PolicyChanged{.EntityId = session.PlayerId, .EventAt = now, .PolicyName = fight->Policy});
    _server.TellHome(Messages::TargetChanged{.EntityId = session.PlayerId, .EventAt = now, .TargetId = enemyId});
    // The animal turns only to the first player. A later one leaves its target as it is, and all
    // of its fights pause instead.
    if (others.empty())
        _server.TellHome(Messages::TargetChanged{.EntityId = enemyId, .EventAt = now, .TargetId = session.PlayerId});
    else
        Merge(enemyId);
    TellActions(session, fight.get());
}

// Who fight the same animal hold their breath for a moment when somebody joins them.
void BattleRules::Merge(const std::string& enemyId) {
    constexpr double Pause = 1;
    const double goesOnAt = _server.Now() + Pause;
    for (const auto& fight : FightsWith(enemyId)) {
        // The later time wins, so the pause can't shorten a wait that is already longer. A
        // newcomer's 0.6 seconds become 1, while his animal's 1.4 stay.
        fight->BusyUntil = std::max(fight->BusyUntil, goesOnAt);
        fight->EnemyBusyUntil = std::max(fight->EnemyBusyUntil, goesOnAt);
        fight->Player->Send(Messages::MergeBattleBegun{.EntityId = fight->Player->PlayerId, .EventAt = _server.Now()});
    }
    // The fights are looked up again after the pause: who has left by then gets no message, and no
    // pointer to a fight has to outlive it.
    _server.At(goesOnAt, [this, enemyId] {
        for (const auto& fight : FightsWith(enemyId))
            fight->Player->Send(
                Messages::MergeBattleEnded{.EntityId = fight->Player->PlayerId, .EventAt = _server.Now()});
    });
}

// It turns to the next who fights it, or calms down.
void BattleRules::LetGo(const std::string& enemyId, const std::string& playerId) {
    Animal* enemy = _animals.Find(enemyId);
    // A dead or vanished animal just loses its wildness without a message; a living one is calmed
    // through SetTension below, which tells the players.
    if (!enemy || enemy->Life <= 0)
        _wild.erase(enemyId);
    // The animal was after somebody else, so the leaving of a helper changes nothing for it.
    if (!enemy || enemy->Enemy != playerId)
        return;
    const auto others = FightsWith(enemyId);
    const auto next = std::ranges::find_if(others, [&](const auto& one) { return one->Player->PlayerId != playerId; });
    enemy->Enemy = next == others.end() ? std::string() : (*next)->Player->PlayerId;
    if (next != others.end())
        _server.TellHome(
            Messages::TargetChanged{.EntityId = enemyId, .EventAt = _server.Now(), .TargetId = enemy->Enemy});
    else if (enemy->Life > 0)
        SetTension(*enemy, false);
}

// Below a third of its life it gets wild.
void BattleRules::SetTension(const Animal& animal, bool isWild) {
    const std::string& id = animal.Look.EntityId;
    // Both insert and erase tell whether the set has changed. If not, the animal was in that state
    // already and nothing is sent, so Strike can call this after every hit on a weak animal.
    if (isWild ? !_wild.insert(id).second : _wild.erase(id) == 0)
        return;
    _server.TellHome(Messages::TensionChanged{
        .EntityId = id,
        .EventAt = _server.Now(),
        .TensionChangedText = ServerText::MessageId(isWild ? "짐승이 사나워졌습니다." : "짐승이 진정했습니다."),
        .RenderEffects = {{"color", isWild ? "FF9080" : "FFFFFF"}}});
}

void BattleRules::End(Fight& fight) {
    // Set before LetGo, which would otherwise still find this fight among the others.
    fight.IsOver = true;
    LetGo(fight.EnemyId, fight.PlayerId);
    // OnLeave has taken the player away already, so there is nobody to move or to tell.
    if (!fight.Player)
        return;
    // During the fight his place follows from From and To. It is written back here, so that he
    // goes on from where the fight has brought him.
    _server.Places[fight.Player->PlayerId] = PlaceOf(fight);
    fight.Player->Send(Messages::BattleEnded{.EntityId = fight.Player->PlayerId, .EventAt = _server.Now()});
}

// He has got away when nobody hits him for a while.
void BattleRules::Flee(Fight& fight) {
    constexpr double TimeToGetAway = 5;
    const double now = _server.Now();
    fight.LeavesAt = now + TimeToGetAway;
    fight.Player->Send(Messages::RunawayTimerStarted{
        .EntityId = fight.Player->PlayerId, .EventAt = now, .EnemyId = fight.EnemyId, .TimeRemains = TimeToGetAway});
}

void BattleRules::OnLeave(Session& session) {
    if (const auto fight = FightOf(session)) {
        // Cleared before End, so that nothing is sent to the leaving session and its place isn't
        // written back. OnPoll skips the fight by IsOver and therefore doesn't touch the missing
        // player.
        fight->Player = nullptr;
        End(*fight);
    }
}

void BattleRules::OnPoll() {
    const double now = _server.Now();
    // A copy of the list, so that a change to _fights during the turns can't upset the loop; the
    // shared pointers keep the fights alive. Finished ones are removed after it.
    for (const auto& fight : std::vector(_fights)) {
        if (fight->IsOver)
            continue;
        Animal* enemy = _animals.Find(fight->EnemyId);
        // Also catches deaths from outside the fight, such as by the \"hurt\" cheat. This comes
        // before the escape, so a dead player doesn't get away.
        if (!enemy || enemy->Life <= 0 || _bodies.Life(*fight->Player) <= 0) {
            End(*fight);
        } else if (fight->LeavesAt > 0 && now >= fight->LeavesAt) {
            fight->Player->Send(Messages::RunawaySucceeded{
                .EntityId = fight->Player->PlayerId, .EventAt = now, .EnemyId = fight->EnemyId});
            End(*fight);
        } else {
            if (now >= fight->BusyUntil)
                ActAsPlayer(*fight, *enemy);
            // With several players on one animal all of their fights reach this line, but only
            // that of its Enemy lets it act, so it doesn't strike once for each of them. The
            // animal must be ready by both clocks, the fight's and its own.
            if (enemy->Enemy == fight->PlayerId && now >= fight->EnemyBusyUntil && now >= enemy->BusyUntil)
                ActAsAnimal(*fight, *enemy);
        }
    }
    std::erase_if(_fights, [](const auto& fight) { return fight->IsOver; });
    Threaten();
}

// "fight 2003": with the next animal of that kind, which comes at once. "hurt 50": the player, and "die" for good.
// "mark 40": all animals, for so many seconds.
bool BattleRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.size() == 1 && words[0] == "die")
        return OnCheat(session, {"hurt", "1000000"}, request);
    if (words.size() != 2 || (words[0] != "fight" && words[0] != "hurt" && words[0] != "mark"))
        return false;
    const int number = std::atoi(words[1].c_str());
    if (words[0] == "hurt") {
        _bodies.Hurt(session, static_cast<float>(number));
        if (_bodies.Life(session) <= 0)
            session.Send(Messages::Dead{_server.Now()});
    }
    if (words[0] == "mark")
        _animals.Mark(number);
    // As soon as Begin has made a fight, FightOf keeps the remaining animals of the kind out.
    for (Animal& animal : _animals.Animals())
        if (words[0] == "fight" && animal.Look.EntityType == number && IsFree(animal) && !FightOf(session)) {
            constexpr float Away = 500;
            const WorldPosition place = _server.Places[session.PlayerId].Position;
            // Both ends of its way are set, so it stands there instead of walking on from its old
            // place.
            animal.From.Position = animal.To.Position = {place.x + Away, place.y};
            _animals.Show(animal, "alert", true, 1, static_cast<int>(AnimalStatus::Alert));
            Begin(session, animal.Look.EntityId, false);
        }
    session.Send(Messages::Info{.Text = {words[0]}}, request);
    return true;
}

// Fierce animals warn a player who comes near, and attack him four seconds later if he is still
// free to fight. One animal at a time does so for a player, and he is then left alone until 40
// seconds after the warning.
void BattleRules::Threaten() {
    constexpr float Near = 420;
    constexpr double Patience = 4, Rest = 40;
    const double now = _server.Now();
    for (const auto& player : _server.Players()) {
        // A new player starts with 0 here, so nobody is warned before the server's clock reaches
        // 40. The time is only renewed when an animal really threatens him.
        double& warnedAt = _warnedAt[player->PlayerId];
        if (now < warnedAt + Rest || FightOf(*player) || _bodies.Life(*player) <= 0 ||
            FlightRules::IsInTheAir(_server, player->PlayerId))
            continue;
        for (Animal& animal : _animals.Animals()) {
            const bool isFierce = animal.Look.EntityType == 2001 || animal.Look.EntityType == 2002;
            if (!isFierce || !IsFree(animal) ||
                Distance(_animals.PlaceOf(animal), _server.Places[player->PlayerId].Position) > Near)
                continue;
            warnedAt = now;
            _animals.Show(animal, "alert", true, Patience, static_cast<int>(AnimalStatus::Confront));
            player->Send(Messages::WaitForAttack{.EnemyId = animal.Look.EntityId, .EventAt = now});
            // The player may leave during these seconds, so only a weak pointer is kept, and his
            // state is checked again. Begin itself checks whether he and the animal are still
            // alive and able to fight.
            _server.At(now + Patience, [this, life = std::weak_ptr(player), id = animal.Look.EntityId] {
                if (const auto session = life.lock(); session && session->IsOpen() && !FightOf(*session) &&
                                                      !FlightRules::IsInTheAir(_server, session->PlayerId))
                    Begin(*session, id, true);
            });
            break;
        }
    }
}

// --- The player

void BattleRules::Reserve(Fight& fight, const Messages::ReserveAction& request) {
    const double now = _server.Now();
    if (request.ActionSet == "move_to") {
        fight.Destination = request.Pos;
    } else if (request.ActionSet == "keep_position") {
        // He goes to the place and stays there, striking only what comes within reach, until
        // chase_target lets him run after the enemy again.
        fight.Chases = false;
        fight.Destination = request.Pos;
    } else if (request.ActionSet == "chase_target") {
        fight.Chases = true;
    } else if (request.ActionSet == "change_target") {
        Animal* next = _animals.Find(request.EntityId);
        if (!next || !CanFight(*next) || next->Look.EntityId == fight.EnemyId)
            return;
        // The new id is stored before LetGo runs, so the old animal no longer finds this fight and
        // turns to another player or calms down.
        LetGo(std::exchange(fight.EnemyId, next->Look.EntityId), fight.PlayerId);
        if (next->Enemy.empty())
            next->Enemy = fight.PlayerId;
        _server.TellHome(
            Messages::TargetChanged{.EntityId = fight.Player->PlayerId, .EventAt = now, .TargetId = fight.EnemyId});
    } else if (const ActionSet* action = FindAction(request.ActionSet)) {
        constexpr double GuardTime = 4;
        // An action not used before gets 0 here and is ready.
        double& ready = fight.Cooling[action->Id];
        if (ready > now)
            return;
        const bool isGuard = action->Strength <= 0;
        // For a strike this is only what the client shows: half a second after his next turn
        // begins. If he is busy until 10.8 and it is 10 now, that is 11.3. The reserved strike
        // itself doesn't run out.
        const double until = isGuard ? now + GuardTime : std::max(fight.BusyUntil, now) + 0.5;
        fight.Player->Send(Messages::ActionReserved{.EntityId = fight.Player->PlayerId,
                                                    .EventAt = now,
                                                    .ActionSetId = action->Id,
                                                    .ActionId = action->Id,
                                                    .EfxType = action->Effect,
                                                    .Until = until});
        if (!isGuard) {
            // Replaces a strike reserved earlier. Its cooldown begins in Strike, when it is really
            // used, so a strike that he gives up for another costs nothing.
            fight.Reserved = action;
            return;
        }
        ready = now + action->Cooldown;
        fight.OnGuard = action;
        fight.GuardUntil = until;
        fight.Player->Send(Messages::ReactiveActionStandby{
            .ActionSetId = action->Id, .ActionId = action->Id, .Since = now, .Until = until, .CooldownUntil = ready});
        TellActions(*fight.Player, &fight);
    }
}

void BattleRules::TellActions(Session& session, const Fight* fight) const {
    session.Send(ButtonsOf(session.PlayerId, fight, _server.Now()));
}

Messages::Location BattleRules::PlaceOf(const Fight& fight) const {
    return fight.PlaceAt(_server.Now());
}

// Sends the player on his way and makes him busy until its end. Needs at least one movement, and a
// point in the first and the last path. Callers who want another waiting time must set BusyUntil
// afterwards, as Strike does.
void BattleRules::Move(Fight& fight, std::vector<Messages::Movement> movements) {
    fight.From = movements.front().Path.front();
    fight.To = movements.back().Path.back();
    fight.BusyUntil = fight.To.Time;
    _server.TellHome(Messages::Move{.EntityId = fight.Player->PlayerId, .Movements = std::move(movements)});
}

// A step of at most a second: much can have changed by then.
void BattleRules::GoTo(Fight& fight, const WorldPosition& place, float reach) {
    Messages::Location begin = PlaceOf(fight), end = begin;
    const float distance = Distance(begin.Position, place);
    // At 480 units a second the step is cut to 480 units. With 1000 to go and a reach of 200 the
    // gap is 520, so he runs 480 in one second; the next step covers the remaining 320 and stops
    // at the reach.
    end.Position = Before(begin.Position, place, std::max(reach, distance - RunSpeed));
    begin.Yaw = end.Yaw = YawTo(begin.Position, place);
    begin.Time += Notice;
    end.Time = begin.Time + Distance(begin.Position, end.Position) / RunSpeed;
    Move(fight, {{.MotionName = "BattleRun", .PlaybackRate = 1, .RotSpeed = 720, .Path = {begin, end}},
                 {.MotionName = SkillOf(_server, *fight.Player).Stands, .PlaybackRate = 1, .Path = {end}}});
}

// Nobody fights inside his enemy, if he has room to step back, or else aside. He keeps his eyes on it.
bool BattleRules::StepBack(Fight& fight, const WorldPosition& enemy, float gap) {
    Messages::Location begin = PlaceOf(fight), end = begin;
    begin.Yaw = YawTo(begin.Position, enemy);
    constexpr float Turns[] = {0, 45, -45, 90, -90, 135, -135, 180};  // around the enemy
    // Tries a place at the given gap from the enemy, first on his own side, then turning around
    // it. The place is left in end.Position, and none_of stops at the first free one, so end holds
    // the chosen place afterwards. All turns count from begin.Yaw, which must not change before
    // the search is over.
    const auto isFree = [&](float turn) {
        const float yaw = glm::radians(begin.Yaw + turn);
        end.Position = {enemy.x - std::sin(yaw) * gap, enemy.y - std::cos(yaw) * gap};
        return _server.Home().IsWayFree(begin.Position, end.Position);
    };
    if (std::ranges::none_of(Turns, isFree))
        return false;
    begin.Yaw = end.Yaw = YawTo(end.Position, enemy);
    begin.Time += Notice;
    end.Time = begin.Time + Distance(begin.Position, end.Position) / RunSpeed;
    Move(fight, {{.MotionName = "BattleRun", .PlaybackRate = 1, .RotSpeed = 720, .Path = {begin, end}},
                 {.MotionName = SkillOf(_server, *fight.Player).Stands, .PlaybackRate = 1, .Path = {end}}});
    return true;
}

void BattleRules::GetAway(Fight& fight, const Animal& enemy) {
    const WorldPosition from = _animals.PlaceOf(enemy), here = PlaceOf(fight).Position;
    // The enemy's place mirrored at his own: with the enemy at 0 and him at 100 he runs to 200. If
    // it stands still, the distance doubles with each step until GoTo's limit of 480 units cuts
    // it.
    GoTo(fight, {here.x * 2 - from.x, here.y * 2 - from.y}, 0);
}

// One turn, by rank: running away comes before a place to go to, then making room, striking and
// chasing. Each branch that acts sets BusyUntil, so OnPoll doesn't call this again before the act
// is over.
void BattleRules::ActAsPlayer(Fight& fight, Animal& enemy) {
    const double now = _server.Now();
    // The place the animal is heading for counts, not where it is now, so he doesn't run after its
    // back.
    const WorldPosition here = PlaceOf(fight).Position, there = enemy.To.Position;
    if (fight.LeavesAt > 0)
        return GetAway(fight, enemy);
    if (fight.Destination) {
        // Within 20 units he counts as arrived, and goes on with the fight in the same turn.
        if (Distance(here, *fight.Destination) > 20)
            return GoTo(fight, *fight.Destination, 0);
        fight.Destination.reset();
    }
    const float reach = ReachOf(enemy) + SkillOf(_server, *fight.Player).Reach;
    // Stepping back takes him to the full reach, well above the 0.7 that triggers it, so he
    // strikes next instead of stepping again. If there is no room, he strikes from where he is.
    if (Distance(here, there) < ReachOf(enemy) * 0.7f && StepBack(fight, there, ReachOf(enemy)))
        return;
    // Chasing stops at the reach itself. The extra fifth lets him strike even if the animal has
    // moved a little meanwhile, instead of running again for each small step.
    if (Distance(here, there) <= reach * 1.2f)
        Strike(fight, enemy);
    else if (fight.Chases)
        GoTo(fight, there, reach);
    else
        fight.BusyUntil = now + 0.3;
}

void BattleRules::Strike(Fight& fight, Animal& enemy) {
    constexpr double StrikeTime = 0.8, FlightOf100 = 0.04;
    const Skill& skill = SkillOf(_server, *fight.Player);
    const double strikesAt = skill.Attack == AttackType::Arrow ? 0.07 : 0.34;  // the bow is drawn already
    const bool isShot = skill.Attack == AttackType::Arrow || skill.Attack == AttackType::Stone;
    const double flight = isShot ? FlightOf100 * Distance(PlaceOf(fight).Position, _animals.PlaceOf(enemy)) / 100 : 0;
    // An arrow over 500 units flies 0.2 seconds, so it hits 0.1 + 0.07 + 0.2 = 0.37 seconds from
    // now. Other blows don't depend on the distance.
    const double now = _server.Now(), hitAt = now + Notice + strikesAt + flight;
    Messages::Location begin = PlaceOf(fight), end = begin;
    begin.Yaw = end.Yaw = YawTo(begin.Position, _animals.PlaceOf(enemy));
    begin.Time += Notice;
    end.Time = begin.Time + StrikeTime;
    Move(fight, {{.MotionName = skill.Strikes, .PlaybackRate = 1, .RotSpeed = 720, .Path = {begin}},
                 {.MotionName = skill.Stands, .PlaybackRate = 1, .Path = {end}}});

    // Without a reserved action the first of the sets is the usual blow. The reference is taken
    // before fight.Reserved is cleared below and goes on pointing to the action.
    const ActionSet &usual = ActionSets().front(), &action = fight.Reserved ? *fight.Reserved : usual;
    // Overrides the time set by Move. The rhythm of blows is that of the usual one even for a
    // special action, whose own cooldown only blocks that action.
    fight.BusyUntil = now + usual.Cooldown;
    if (std::exchange(fight.Reserved, nullptr)) {
        const double ready = fight.Cooling[action.Id] = now + action.Cooldown;
        fight.Player->Send(Messages::ActiveActionUsed{
            .ActionSetId = action.Id, .ActionId = action.Id, .UsedAt = hitAt, .CooldownUntil = ready});
        TellActions(*fight.Player, &fight);
    }
    fight.Player->Send(Messages::AttackCoolTimeUpdated{fight.BusyUntil});

    // Counted, not drawn by chance: blows 5, 10 and 15 are critical, 3, 10 and 17 miss. Where both
    // meet, as at 10, it is a miss, with no pain and no critical effect.
    const bool isCritical = ++fight.Strikes % 5 == 0, misses = fight.Strikes % 7 == 3;
    const std::string& player = fight.Player->PlayerId;
    const std::string_view id = action.Id;
    const float trained = _server.ModifierOf(player, isShot ? "ranged_attack" : "melee_attack", {});
    // The modifier is named after the action without its ending: \"kick_set\" would give \"kick\".
    // An id without \"_set\" is used whole.
    const float enhanced = 1 + _server.ModifierOf(player, "action_damage", std::string(id.substr(0, id.rfind("_set"))));
    // Untrained, with all factors at 1, a blow gives 7, and a critical one 14. The message carries
    // the number without its fraction.
    const float pain = misses ? 0
                              : (7 + trained) * skill.Strength * action.Strength * enhanced * fight.Fierceness() *
                                    (isCritical ? 2.0f : 1.0f);
    Messages::Damaged hit{.VictimId = enemy.Look.EntityId, .AttackerId = fight.Player->PlayerId, .EventAt = hitAt};
    hit.Damage = {.Result = misses ? DamageResult::Missed : DamageResult::Hit,
                  .Value = static_cast<int>(pain),
                  .Part = Shared::Battle::BodyPart::Body,
                  .Direction = Shared::Battle::DamageDirection::Front,
                  .AttackType = skill.Attack,
                  .Effects = isCritical && !misses ? DamageEffects::Critical : DamageEffects::None};
    // The pain is settled now but dealt when the blow arrives. By then the animal may be gone,
    // hence the search by id; the hit is copied, as this function has long returned.
    _server.At(hitAt, [this, hit] {
        Animal* victim = _animals.Find(hit.VictimId);
        if (!victim)
            return;
        _animals.Hurt(*victim, hit);
        if (victim->Life > 0 && !victim->Enemy.empty() && _animals.IsWeak(*victim))
            SetTension(*victim, true);
    });
}

// --- The animal

float BattleRules::ReachOf(const Animal& animal) const {
    constexpr float Arm = 80, Neck = 110, BodyWithHead = 1.15f;
    const Yaml::Animal* kind = _kinds->Find(animal.Look.EntityType);
    return Arm + (kind ? (Neck + kind->BoundRadius * BodyWithHead) * animal.Look.Display.BaseScale : 0);
}

void BattleRules::ActAsAnimal(Fight& fight, Animal& enemy) {
    constexpr double StrikesAt = 0.5, StrikeTime = 0.9, Rest = 1.6;
    const double now = _server.Now();
    const float reach = ReachOf(enemy);
    const WorldPosition here = _animals.PlaceOf(enemy), there = fight.To.Position;
    // It strikes from up to 1.3 times its reach and otherwise runs closer, at most 400 units at a
    // time, so that it can follow a player who moves. With a reach of 300 and 900 to go it stops
    // 500 before him. Without a way it tries again after half a second.
    if (const float distance = Distance(here, there); distance > reach * 1.3f) {
        constexpr float Step = 400;
        if (!_animals.Go(enemy, Before(here, there, std::max(reach, distance - Step)), true))
            fight.EnemyBusyUntil = now + 0.5;
        return;
    }
    enemy.To.Yaw = YawTo(here, there);
    _animals.Show(enemy, "attack_normal", false, StrikeTime, static_cast<int>(AnimalStatus::Attack));
    fight.EnemyBusyUntil = now + StrikeTime + Rest;
    // Everybody hears of the blow half a second before it lands, which leaves the player time to
    // raise his guard or get out of range.
    Messages::AttackAlerted alert{.EntityId = enemy.Look.EntityId, .EventAt = now, .AttackTime = now + StrikesAt};
    alert.DamageType = Shared::Battle::DamageType::CircularArea;
    alert.Radius = reach * 1.3f;
    alert.Center = here;
    alert.Yaw = enemy.To.Yaw;
    alert.Angles = engine::Vec2(-45, 45);
    _server.TellHome(alert);
    // Level 10 gives 6 + 8 = 14, and 16.8 when it is wild. Whether it is wild counts at the start
    // of the blow, not when it lands.
    const float pain =
        (6 + static_cast<float>(enemy.Look.Level) * 0.8f) * (_wild.contains(enemy.Look.EntityId) ? 1.2f : 1);
    // The callback needs a shared pointer to this very fight, which FightOf finds, since a player
    // has just one unfinished fight. It keeps the fight alive even if it ends before the blow
    // lands.
    _server.At(now + StrikesAt,
               [this, same = FightOf(*fight.Player), id = enemy.Look.EntityId, pain] { StrikePlayer(same, id, pain); });
    _server.At(now + StrikeTime, [this, id = enemy.Look.EntityId] {
        // An animal that has calmed down or died meanwhile is left as it is; the battle stance is
        // only for one that still has an enemy.
        if (Animal* animal = _animals.Find(id); animal && !animal->Enemy.empty())
            _animals.Show(*animal, "stand", true, 0, static_cast<int>(AnimalStatus::Battle));
    });
}

void BattleRules::StrikePlayer(const std::shared_ptr<Fight>& fight, const std::string& attackerId, float pain) {
    const Animal* attacker = _animals.Find(attackerId);
    // A fight that has ended may have lost its player, so this check must come before Player is
    // used.
    if (!fight || fight->IsOver || !attacker || attacker->Life <= 0)
        return;
    const double now = _server.Now();
    Session& player = *fight->Player;
    DamageResult result = DamageResult::Hit;
    // Measured where both are now. With a reach of 300 the blow starts within 390 units and misses
    // beyond 480, so he has half a second to gain the difference. Distance goes before the guard:
    // out of range it is a miss, not a dodge.
    if (Distance(_animals.PlaceOf(*attacker), PlaceOf(*fight).Position) > ReachOf(*attacker) * 1.6f) {
        result = DamageResult::Missed;
    } else if (fight->OnGuard && now < fight->GuardUntil) {
        result = fight->OnGuard->Group == ActionGroup::Guard ? DamageResult::Guarded : DamageResult::Dodged;
        player.Send(Messages::ReactiveActionActivated{now});
    }
    // A guard is good for one blow. Even a miss uses it up, and its cooldown has been running
    // since Reserve.
    fight->OnGuard = nullptr;
    const float defense = _server.ModifierOf(player.PlayerId, "defense", {});
    // A defense of 20 halves the pain and one of 60 leaves a quarter; more defense always helps
    // less, but doesn't reach zero.
    pain = result == DamageResult::Hit ? pain * fight->Fierceness() * 20 / (20 + defense) : 0;
    Messages::Damaged hit{.VictimId = player.PlayerId, .AttackerId = attackerId, .EventAt = now};
    hit.Damage = {.Result = result,
                  .Value = static_cast<int>(pain),
                  .Part = Shared::Battle::BodyPart::Body,
                  .Direction = Shared::Battle::DamageDirection::Front,
                  .AttackType = Shared::Battle::AttackType::SmallTear};
    _server.TellHome(hit);
    if (result == DamageResult::Dodged) {
        constexpr double RollTime = 0.8;
        const Messages::Location begin = PlaceOf(*fight);
        Messages::Location end = begin;
        end.Time += RollTime;
        // The roll keeps him busy for 0.8 seconds on the spot, in place of whatever he was just
        // doing.
        Move(*fight, {{.MotionName = "Barehand_Dodge", .PlaybackRate = 1, .Path = {begin}},
                      {.MotionName = SkillOf(_server, player).Stands, .PlaybackRate = 1, .Path = {end}}});
    }
    if (pain <= 0)
        return;
    _bodies.Hurt(player, pain);
    if (_bodies.Life(player) > 0) {
        if (fight->LeavesAt > 0)
            Flee(*fight);
        return;
    }
    // Ended here and not left to OnPoll, which would finish the fight without the dying motion and
    // the message of death.
    const Messages::Location place = PlaceOf(*fight);
    Move(*fight, {{.MotionName = "Barehand_Die", .PlaybackRate = 1, .Path = {place}}});
    player.Send(Messages::Dead{now});  // in the fight, not after it
    End(*fight);
}
}
