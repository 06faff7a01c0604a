#pragma once

#include <map>
#include <string>
#include <vector>

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class SurvivalRules;

// What developers ask for on the cheat line.
class CheatRules : public Rules {
public:
    CheatRules(GameServer& server, SurvivalRules& bodies);

private:
    using Words = std::vector<std::string>;
    std::string Answer(Session& session, const Words& words);  // empty when it knows no such cheat
    void Move(Session& session, const Words& words);

    GameServer& _server;
    SurvivalRules& _bodies;
    std::map<std::string, std::map<std::string, bool>> _flags;  // by player
};
}
