#pragma once

#include <memory>
#include <vector>

#include "core/Point2.h"
#include "testservers/MessageServer.h"

namespace TestServers {

class Rules;

// Lets every player in, tells the time and puts him on the island. What else it does stands in rules/, feature by
// feature.
class GameServer : public MessageServer {
public:
    static constexpr const char* HomeId = "home";

    explicit GameServer(int port = 0);
    ~GameServer();

    void Poll();

    Point2 EntryPoint{72, 34};  // the tile on which players appear: the shore of the home island

private:
    void PutIntoWorld(Session& session);

    std::vector<std::unique_ptr<Rules>> _rules;
    std::vector<std::shared_ptr<Session>> _players;  // those in the world
};
}
