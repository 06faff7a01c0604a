#pragma once

#include <memory>
#include <random>
#include <string>
#include <vector>

#include "messages/entities/AppearPlayer.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// A few other players on the island, who do what players do: they walk about, greet, change their clothes, get hurt,
// rest and leave for a while.
class PeopleRules : public Rules {
public:
    explicit PeopleRules(GameServer& server);
    ~PeopleRules() override;

    bool IsOfHome() const override { return true; }
    void OnEnter(Session& session) override;
    void OnPoll() override;

    bool AreAwake = true;  // else they stand where they are

private:
    struct Person {
        Messages::AppearPlayer Look;  // as he appears
        Messages::Location Place;
        double BusyUntil = 0;
        float Life = 100;
        bool IsHere = true;
    };

    void Act(Person& person);
    void Walk(Person& person);
    void Show(Person& person, const char* motion, double seconds);
    void ChangeClothes(Person& person);
    void GetHurt(Person& person);
    void Leave(Person& person);
    void Appear(Person& person, Session& session);
    void Move(Person& person, std::vector<Messages::Movement> movements);
    int Chance(int count) { return std::uniform_int_distribution<int>(0, count - 1)(_chance); }
    template <class T>
    void Tell(const T& message);

    GameServer& _server;
    std::vector<Person> _people;
    std::minstd_rand _chance{7};
};
}
