#pragma once

#include <memory>
#include <random>
#include <string>
#include <string_view>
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

    struct Person {
        Messages::AppearPlayer Look;  // as he appears
        Messages::Location Place;
        double BusyUntil = 0;
        float Life = 100;
        bool IsHere = true;
    };
    Person* Find(std::string_view id);                        // null for who is not here
    double GoTo(Person& person, const WorldPosition& place);  // when he arrives beside it
    void Show(Person& person, const char* motion, double seconds);
    void Fall(Person& person);
    void GetUp(Person& person, float life);

private:
    void Act(Person& person);
    void Walk(Person& person);
    bool IsWayClear(const Person& person, const WorldPosition& to);
    void ChangeClothes(Person& person);
    void GetHurt(Person& person);
    void TellLife(const Person& person);
    void Leave(Person& person);
    void Appear(Person& person, Session& session);
    void Move(Person& person, std::vector<Messages::Movement> movements);
    int Chance(int count) { return std::uniform_int_distribution<int>(0, count - 1)(_chance); }

    GameServer& _server;
    std::vector<Person> _people;
    std::minstd_rand _chance{7};
};
}
