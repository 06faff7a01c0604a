#pragma once

#include <memory>

#include "core/Point2.h"
#include "testservers/MessageServer.h"

namespace TestServers {

class Island;

// Lets every player in, tells the time and shows him the island.
class GameServer : public MessageServer {
public:
    explicit GameServer(int port = 0);
    ~GameServer();

    Point2 EntryPoint{72, 34};  // the tile on which players appear: the shore of the home island

private:
    void PutIntoWorld(Session& session);
    void SendChunksAround(Session& session, Point2 centre);

    std::unique_ptr<Island> _island;  // made for the first player who looks
};
}
