#include "testservers/rules/MovementRules.h"

#include "testservers/GameServer.h"

namespace TestServers {

MovementRules::MovementRules(GameServer& server) {
    server.On<Messages::Move>([&server](Session& session, const Messages::Move& move, const auto&) {
        for (const Messages::Movement& movement : move.Movements)
            if (!movement.Path.empty())
                server.Places[session.PlayerId] = movement.Path.back();
    });
}
}
