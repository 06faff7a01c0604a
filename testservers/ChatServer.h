#pragma once

#include "testservers/MessageServer.h"

namespace TestServers {

// Lets everybody in who has no conversations yet.
class ChatServer : public MessageServer {
public:
    explicit ChatServer(int port = 0);
};
}
