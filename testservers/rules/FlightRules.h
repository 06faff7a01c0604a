#pragma once

#include <string>
#include <vector>

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// Flights by balloon. They begin at the port, cost a ticket, and end after a while by themselves. What others see of
// him tells until when a player flies, and goes on while his connection is lost.
class FlightRules : public Rules {
public:
    explicit FlightRules(GameServer& server);

    static bool IsInTheAir(const GameServer& server, const std::string& playerId);  // nothing on the ground reaches him

    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    void OnPoll() override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    void Fly(Session& session);
    void Land(Session& session);

    GameServer& _server;
};
}
