#pragma once

#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// Follows where the players walk, so that they come back to where they left, and shows them to each other.
class MovementRules : public Rules {
public:
    explicit MovementRules(GameServer& server);

    bool IsOfHome() const override { return true; }
    void OnEnter(Session& session) override;
    void OnLeave(Session& session) override;

private:
    template <class T>
    void TellOthers(const Session& session, const T& message);
    void Show(const Session& player, Session& to);

    GameServer& _server;
};
}
