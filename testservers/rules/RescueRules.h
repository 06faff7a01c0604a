#pragma once

#include <map>
#include <string>
#include <vector>

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class PeopleRules;
class SurvivalRules;

// Help for those who have fallen: players rescue the island's people and each other, and somebody comes to a dead
// player whom nobody helps.
class RescueRules : public Rules {
public:
    RescueRules(GameServer& server, PeopleRules& people, SurvivalRules& bodies);

    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;
    void OnPoll() override;

private:
    struct Help {
        double NextAt = 0;  // 0 for nobody on his way
        int Step = 0;
        std::string HelperId;              // who has offered it last
        std::vector<std::string> Rewards;  // things for whoever revives him
    };
    void Rescue(Session& session, Help& help);
    Session* FindFallen(const Session& helper, const std::string& playerId) const;  // beside him; null for who lives
    void Offer(Session& player, const std::string& helperId);                       // to live again

    GameServer& _server;
    PeopleRules& _people;
    SurvivalRules& _bodies;
    std::map<std::string, Help> _helps;  // by player
};
}
