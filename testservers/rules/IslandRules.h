#pragma once

#include <memory>

#include "core/Point2.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class Island;

// What grows around a player, as he moves.
class IslandRules : public Rules {
public:
    explicit IslandRules(GameServer& server);
    ~IslandRules() override;

private:
    void SendChunksAround(Session& session, Point2 centre);

    std::unique_ptr<Island> _island;  // made for the first player who looks
};
}
