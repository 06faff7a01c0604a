#pragma once

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// Follows where the players walk, so that they come back to where they left.
class MovementRules : public Rules {
public:
    explicit MovementRules(GameServer& server);
};
}
