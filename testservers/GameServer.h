#pragma once

#include "testservers/MessageServer.h"

namespace TestServers {

// Lets every player in and tells the time.
class GameServer : public MessageServer {
public:
    explicit GameServer(int port = 0);
};
}
