#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <utility>

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class SurvivalRules;

// Who is worn out is asked whether he works all the same: it costs him health.
class EnergyRules : public Rules {
public:
    // Takes hold of requests that other rules answer: they have to be there already.
    EnergyRules(GameServer& server, SurvivalRules& bodies);

    void OnLeave(Session& session) override;

private:
    template <class... Requests>
    void AskBefore();

    GameServer& _server;
    SurvivalRules& _bodies;
    std::map<std::pair<Session*, std::uint32_t>, std::function<void()>> _asked;  // what they want to do, by request
};
}
