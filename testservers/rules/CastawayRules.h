#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// People who lie on the beach, and what helps each of them. Who was helped is gone.
class CastawayRules : public Rules {
public:
    explicit CastawayRules(GameServer& server);

    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    void OnLeave(Session& session) override;
    void OnDepart(Session& session) override;
    void OnPoll() override;

    struct Need;  // what helps somebody

private:
    struct Help {
        Session* Player = nullptr;
        Point2 Tile;
        std::uint32_t Request = 0;
        double DoneAt = 0;
        const char* Deed = "";
        std::vector<std::string> ItemIds;  // that are given away in the end
    };

    GameServer& _server;
    std::vector<Help> _helps;
    std::map<const Session*, const Need*> _needs;  // of whom each player has touched
};
}
