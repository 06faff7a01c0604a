#pragma once

#include <memory>

#include "net/Connection.h"

// The client's two connections. They are made on first use and again after a Reset.
class Connections {
public:
    static R7Network::Connection& Frontend();    // to the game server, whose clock it keeps
    static R7Network::Connection& Radiotower();  // to the chat server

    // Closes both, without a word to whoever listened to them, and forgets them.
    static void Reset();

private:
    static std::shared_ptr<R7Network::Connection> _frontend;
    static std::shared_ptr<R7Network::Connection> _radiotower;
};
