#pragma once

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class WorkRules;

// Players bury T-stones in a crack in the ground. With enough of them it opens for a while.
class CrackRules : public Rules {
public:
    CrackRules(GameServer& server, WorkRules& works);
};
}
