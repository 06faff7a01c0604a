#pragma once

#include <map>
#include <set>
#include <string>

#include "testservers/rules/Rules.h"

namespace Messages {
struct Region;
}

namespace TestServers {

class GameServer;
class TravelRules;

// Islands far out vanish after some days. Who is there hears of it in time, and is taken home in the end.
class ExpiryRules : public Rules {
public:
    ExpiryRules(GameServer& server, TravelRules& travel) : _server(server), _travel(travel) {}

    void OnEnter(Session& session) override;
    void OnPoll() override;
    // "expire region 60": the island where he is vanishes in a minute.
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    double EndOf(const Messages::Region& region);  // 0 for one that stays

    GameServer& _server;
    TravelRules& _travel;
    std::map<std::string, double> _endsAt;            // by island
    std::map<std::string, std::set<double>> _toldOf;  // the warnings that each player has heard, by their time
    std::set<std::string> _moved;                     // who was taken home and has not read why
    double _nextLookAt = 0;
};
}
