/*
 * Lets a player's pet at hand fight the animal that has him as its enemy. OnPoll compares what
 * AnimalRules and PetRules say now with the fights kept by player, and begins, ends or carries on
 * one fight for each. Act runs the pet to the enemy's flank and then takes turns between showing a
 * bite and doing its harm. Move sends each step and keeps its end as the pet's place, from which
 * the next step starts.
 */
#include "testservers/rules/PetBattleRules.h"

#include <algorithm>

#include "messages/entities/Battle.h"
#include "net/ProtocolMessages.h"
#include "shared/NetworkEnums.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/rules/AnimalRules.h"
#include "testservers/rules/PetRules.h"

namespace TestServers {

namespace {
constexpr float Reach = 190;

// Where it is not in its master's way.
WorldPosition FlankOf(const WorldPosition& enemy, const WorldPosition& master) {
    // Turns the line from enemy to master by a quarter and cuts it to Reach: an enemy at (0, 0)
    // and a master at (380, 0) give (0, 190). The least distance of 1 avoids a division by zero
    // when both stand on one spot.
    const float share = Reach / std::max(Distance(enemy, master), 1.0f);
    return {enemy.x - (master.y - enemy.y) * share, enemy.y + (master.x - enemy.x) * share};
}
}

PetBattleRules::PetBattleRules(GameServer& server, AnimalRules& animals, PetRules& pets)
    : _server(server), _animals(animals), _pets(pets) {}

void PetBattleRules::OnLeave(Session& session) {
    _fights.erase(session.PlayerId);
}

void PetBattleRules::OnPoll() {
    for (const auto& player : _server.Players()) {
        const auto enemy = std::ranges::find(_animals.Animals(), player->PlayerId, &AnimalRules::Animal::Enemy);
        const Messages::Pet* pet = _pets.PetAtHand(*player);
        const bool fights = enemy != _animals.Animals().end() && pet && _pets.WouldFight(*pet);
        const auto known = _fights.find(player->PlayerId);
        const bool isFighting = known != _fights.end();
        // The enemy is looked at only when fights is true, for otherwise there may be none. When
        // the enemy changes, this poll ends the old fight and a later one begins the new.
        if (isFighting && (!fights || known->second.EnemyId != enemy->Look.EntityId))
            End(player->PlayerId);
        else if (fights && !isFighting)
            Begin(*player, pet->EntityId, enemy->Look.EntityId);
        else if (isFighting && _server.Now() >= known->second.BusyUntil)
            Act(known->second, _server.Places[player->PlayerId].Position);
    }
}

void PetBattleRules::Begin(Session& session, const std::string& petId, const std::string& enemyId) {
    constexpr double Notice = 0.5;
    constexpr float Beside = 220;
    Fight fight{.PetId = petId, .EnemyId = enemyId, .Place = _server.Places[session.PlayerId]};
    // The pet is taken to start 220 units from its master, and the first Act brings it from there
    // to the enemy.
    fight.Place.Position.y -= Beside;
    fight.BusyUntil = _server.Now() + Notice;
    _fights[session.PlayerId] = fight;
    _server.TellHome(Messages::BattleBegun{.EntityId = petId, .EventAt = _server.Now(), .EnemyId = enemyId});
}

void PetBattleRules::End(const std::string& playerId) {
    // There must be a fight, as at() throws without one. The message comes first because it needs
    // the pet's id from the entry.
    _server.TellHome(Messages::BattleEnded{.EntityId = _fights.at(playerId).PetId, .EventAt = _server.Now()});
    _fights.erase(playerId);
}

// It goes to the enemy's side, and bites in every second turn.
void PetBattleRules::Act(Fight& fight, const WorldPosition& master) {
    constexpr float Speed = 620, Near = 120;
    constexpr double BiteTime = 0.9, Rest = 1.2;
    constexpr int Pain = 9;
    AnimalRules::Animal* enemy = _animals.Find(fight.EnemyId);
    if (!enemy)
        return;
    const double now = _server.Now();
    const WorldPosition there = _animals.PlaceOf(*enemy), here = fight.Place.Position, flank = FlankOf(there, master);
    // Move tells a run from a bite by comparing times, so the start has to be now.
    fight.Place.Time = now;
    if (const float way = Distance(here, flank); way > Near) {
        fight.Place.Yaw = YawTo(here, flank);
        Messages::Location goal = fight.Place;
        goal.Position = flank;
        goal.Time += way / Speed;
        Move(fight, "run", goal);
        // The flank is worked out again on arrival, since enemy and master may have moved
        // meanwhile. 1240 units keep it busy for 2 seconds.
        fight.BusyUntil = goal.Time;
        return;
    }
    fight.Place.Yaw = YawTo(here, there);
    // The first turn at the flank makes this true and shows the bite; the harm follows in the next
    // turn 0.45 seconds later, then a rest of 1.2.
    fight.Bites = !fight.Bites;
    if (fight.Bites) {
        Move(fight, "attack_normal", fight.Place);
        fight.BusyUntil = now + BiteTime / 2;
    } else {
        _animals.Hurt(*enemy, fight.PetId, Pain);
        fight.BusyUntil = now + Rest;
    }
}

void PetBattleRules::Move(Fight& fight, const char* motion, const Messages::Location& to) {
    const bool isOnItsWay = to.Time > fight.Place.Time;
    Messages::Move move{.EntityId = fight.PetId};
    Messages::Movement first{.MotionName = motion, .PlaybackRate = 1, .Path = {fight.Place}};
    if (isOnItsWay) {
        first.MotionOption = NetworkEnums::LOOPING;
        first.Path.push_back(to);
    }
    move.Movements.push_back(first);
    if (isOnItsWay)
        move.Movements.push_back(
            {.MotionName = "stand", .MotionOption = NetworkEnums::LOOPING, .PlaybackRate = 1, .Path = {to}});
    _server.TellHome(move);
    // Comes last, because the path above starts at the old place. For a bite, to is fight.Place
    // itself and nothing changes.
    fight.Place = to;
}
}
