#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

// What players do with their hands takes some seconds, and comes to nothing when they walk away. Each does one thing at
// a time.
class WorkRules : public Rules {
public:
    explicit WorkRules(GameServer& server) : _server(server) {}

    // The answer to the request goes on until the work is done.
    void Begin(Session& session, std::uint32_t request, float seconds, std::function<void()> finish);
    // The same at a building. Nothing comes of it when that is gone by then.
    void BeginAt(const Buildings::Building& building, Session& session, std::uint32_t request, float seconds,
                 std::function<void(Buildings::Building&)> finish);
    // The request is answered already.
    void Begin(Session& session, float seconds, std::function<void()> finish);

    void OnLeave(Session& session) override;
    void OnDepart(Session& session) override { OnLeave(session); }
    void OnPoll() override;

private:
    struct Work {
        Session* Player;
        std::uint32_t Request;  // 0 for none
        double DoneAt;
        std::function<void()> Finish;
    };

    GameServer& _server;
    std::vector<Work> _works;
};
}
