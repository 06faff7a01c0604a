#pragma once

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// Follows where the players walk, so that they come back to where they left, and shows them to each other.
class MovementRules : public Rules {
public:
    explicit MovementRules(GameServer& server);

    void OnEnter(Session& session) override;
    void OnLeave(Session& session) override;

private:
    void Show(const Session& player, Session& to);

    GameServer& _server;
};
}
