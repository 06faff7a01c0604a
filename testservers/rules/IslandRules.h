#pragma once

#include "core/Point2.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class GatheringRules;

// What grows around a player, as he moves.
class IslandRules : public Rules {
public:
    IslandRules(GameServer& server, const GatheringRules& plants);

private:
    void SendChunksAround(Session& session, Point2 centre);

    GameServer& _server;
    const GatheringRules& _plants;
};
}
