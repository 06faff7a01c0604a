#pragma once

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class SurvivalRules;

// Follows where the players walk, so that they come back to where they left, and shows them to each other, with what
// they draw on the ground.
class MovementRules : public Rules {
public:
    MovementRules(GameServer& server, SurvivalRules& bodies);

    void OnEnter(Session& session) override;
    void OnLeave(Session& session) override;

private:
    void Show(const Session& player, Session& to);

    GameServer& _server;
    SurvivalRules& _bodies;
};
}
