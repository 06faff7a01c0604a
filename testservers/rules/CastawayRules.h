#pragma once

#include <map>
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

private:
    struct Help {
        Session* Player = nullptr;
        Point2 Tile;
        std::uint32_t Request = 0;
        double DoneAt = 0;
    };

    GameServer& _server;
    std::vector<Help> _helps;
    std::map<const Session*, float> _times;  // that it takes to help whom the player has touched
};
}
