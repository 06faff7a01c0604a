#pragma once

#include <map>
#include <string>

#include "core/Gauge.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct Survival;
}

namespace TestServers {

class GameServer;

// The bodies of players: now and then they tire, and recover; what hurts them heals.
class SurvivalRules : public Rules {
public:
    explicit SurvivalRules(GameServer& server);

    void OnEnter(Session& session) override;
    void OnPoll() override;

    Messages::Survival StateOf(const std::string& player);  // as everybody learns it with his appearance
    float Life(const Session& session) const;
    void Hurt(Session& session, float pain);  // it may kill him
    void Revive(Session& session);

private:
    struct Body {
        GaugePtr Life, Stamina, Fatigue;
    };

    void SetLife(Session& session, float life);

    GameServer& _server;
    std::map<std::string, Body> _bodies;  // by player
    double _nextEffortAt = 0;
};
}
