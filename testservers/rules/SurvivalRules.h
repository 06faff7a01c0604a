#pragma once

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// The bodies of players: now and then they tire, and recover.
class SurvivalRules : public Rules {
public:
    explicit SurvivalRules(GameServer& server);

    void OnEnter(Session& session) override;
    void OnPoll() override;

private:
    GameServer& _server;
    double _nextEffortAt = 0;
};
}
