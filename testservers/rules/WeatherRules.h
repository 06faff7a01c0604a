#pragma once

#include <cstddef>
#include <string>

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// The weather of the island, which changes every few minutes, alike for all who are there.
class WeatherRules : public Rules {
public:
    explicit WeatherRules(GameServer& server) : _server(server) {}

    void OnEnter(Session& session) override;
    void OnPoll() override;

private:
    std::string Weather() const;
    static void Tell(Session& session, const std::string& weather);

    GameServer& _server;
    std::string _weather;  // as the players know it
};
}
