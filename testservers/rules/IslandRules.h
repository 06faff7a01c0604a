#pragma once

#include "core/Point2.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// What grows around a player, as he moves.
class IslandRules : public Rules {
public:
    explicit IslandRules(GameServer& server);

private:
    void SendChunksAround(Session& session, Point2 centre);

    GameServer& _server;
};
}
