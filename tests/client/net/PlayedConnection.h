#pragma once

#include <functional>
#include <memory>

#include "net/Connection.h"
#include "tests/support/ManualClock.h"
#include "tests/support/TestApp.h"
#include "testservers/GameServer.h"

// A client and its server, joined by a real socket. Time moves only with Step, frame by frame.
struct PlayedConnection {
    ManualClock Clock;
    LogRecord Log;
    TestServers::GameServer Server;
    std::shared_ptr<R7Network::Connection> Client = std::make_shared<R7Network::Connection>(true);
    int TimesClosed = 0;

    PlayedConnection() {
        Client->ConnectionSucceed.Add([this] { Client->StartReceive(); });
        Client->ConnectionClosed.Add([this] { ++TimesClosed; });
    }

    void Step() {
        Clock.Advance(1.0 / 60);
        Server.Poll();
        Client->Process();
    }
    void Run(double seconds) {
        for (const double end = Clock.Real + seconds; Clock.Real < end;)
            Step();
    }
    // False when it does not come true within a minute.
    bool Until(const std::function<bool()>& isReached) {
        for (int frame = 0; frame < 3600 && !isReached(); ++frame)
            Step();
        return isReached();
    }
    bool Connect() {
        return Client->ConnectAsync("127.0.0.1", Server.Port()) &&
               Until([this] { return Client->Connected() && !Server.Sessions.empty(); });
    }
    TestServers::Session& Session() { return *Server.Sessions.back(); }
};
