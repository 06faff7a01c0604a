#pragma once

#include <string>
#include <vector>

#include "messages/world/Options.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// What those who run the servers do: they announce things, switch features on and off, and send everybody home when
// the servers have to rest. By hand: "announce Hello", "option party.ui_enabled false", "rest".
class OperatorRules : public Rules {
public:
    explicit OperatorRules(GameServer& server);

    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

    static Messages::Options UsualOptions();

private:
    void Change(const std::string& key, const std::string& value);
    void Rest();

    GameServer& _server;
};
}
