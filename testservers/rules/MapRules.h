#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// What players have explored of the island, and the places on it.
class MapRules : public Rules {
public:
    explicit MapRules(GameServer& server);

    void OnEnter(Session& session) override;
    void OnPoll() override;

private:
    void Explore(const std::string& player, int reach);

    GameServer& _server;
    std::map<std::string, std::set<std::pair<int, int>>> _explored;  // chunks, by player
};
}
