#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <random>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "messages/entities/AppearAnimal.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct Damaged;
}

namespace TestServers {

class GameServer;

// The animals of the island. They graze, rest and sleep; the shy ones run from players, the hunters run after the shy
// ones, and whoever is killed lies there for a while.
class AnimalRules : public Rules {
public:
    struct Kind;
    struct Animal {
        const AnimalRules::Kind* Kind = nullptr;
        Messages::AppearAnimal Look;  // as it appears
        Messages::Location From, To;  // on its way
        WorldPosition Home;
        double BusyUntil = 0;
        double CuriousUntil = 0;  // about who has touched it; it doesn't run from anybody then
        float Life = 0;
        bool IsHere = false;
        Animal* Prey = nullptr;
        std::string Enemy;  // the player whom it fights; others say then what it does
    };

    explicit AnimalRules(GameServer& server);
    ~AnimalRules() override;

    Animal* Find(std::string_view id);  // null for what is no animal, or not here
    WorldPosition PlaceOf(const Animal& animal) const;
    std::deque<Animal>& Animals() { return _animals; }
    // To there, or as far as the first corner on the way. False when there is no way.
    bool Go(Animal& animal, const WorldPosition& goal, bool isRunning);
    void Show(Animal& animal, const char* motion, bool isLooping, double seconds, int status);
    void Hurt(Animal& victim, const std::string& attackerId, int pain);
    void Hurt(Animal& victim, const Messages::Damaged& hit);
    bool IsWeak(const Animal& animal) const;
    bool IsOnGround(const Animal& animal) const;  // and alive
    void Catch(Animal& animal, const std::string& trapId, double seconds);
    void Lure(const WorldPosition& place);  // a shy one runs there
    void Mark(double seconds);              // all of them

    bool IsOfHome() const override { return true; }
    void OnEnter(Session& session) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    void OnPoll() override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    // "spawn animal herd 200705": five of kind 2007, around the player.
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    Animal& Add(const AnimalRules::Kind& kind);
    void Name(Animal& animal);
    void Arrive(Animal& animal, const WorldPosition& home);
    WorldPosition FindHome(const AnimalRules::Kind& kind, int x, int y) const;
    bool IsWayFree(const AnimalRules::Kind& kind, const WorldPosition& from, const WorldPosition& to) const;
    std::optional<WorldPosition> FindWay(const AnimalRules::Kind& kind, const WorldPosition& from,
                                         const WorldPosition& to) const;
    void Act(Animal& animal);
    void Hunt(Animal& hunter);
    bool RunFromPlayers(Animal& animal);
    void Wander(Animal& animal);
    void Die(Animal& animal);
    void Appear(Animal& animal, Session& session);
    void TellLife(const Animal& animal);
    void TellStatus(const Animal& animal, int status);
    int Chance(int count) { return std::uniform_int_distribution<int>(0, count - 1)(_chance); }

    GameServer& _server;
    std::deque<Animal> _animals;  // they know each other
    int _named = 0;
    double _nextLookAt = 0;  // when they look around for players again
    std::minstd_rand _chance{11};
};
}
