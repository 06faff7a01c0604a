#pragma once

#include <map>
#include <string>

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// Flights by balloon. They begin at the port, cost a ticket, and end after a while by themselves.
class FlightRules : public Rules {
public:
    explicit FlightRules(GameServer& server);

    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    void OnLeave(Session& session) override { _landAt.erase(&session); }
    void OnPoll() override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    void Fly(Session& session);
    void Land(Session& session);

    GameServer& _server;
    std::map<Session*, double> _landAt;  // server time
};
}
