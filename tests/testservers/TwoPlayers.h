/*
 * Brings two clients onto one server, so that a test can let them act side by side. Enter has to
 * succeed first; after that Until drives both clients from one loop.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "messages/world/Session.h"
#include "net/ProtocolMessages.h"
#include "tests/client/net/PlayedConnection.h"

// Robin and his neighbour, or any other two, on one server.
struct TwoPlayers {
    PlayedConnection Play;
    R7Network::Connection& First = *Play.Client;
    std::shared_ptr<R7Network::Connection> Second = std::make_shared<R7Network::Connection>(true);

    bool Until(const std::function<bool()>& isReached) {
        // Second is processed inside the condition, since nothing else in this struct drives it
        // and its answers would stay unhandled.
        return Play.Until([&] {
            Second->Process();
            return isReached();
        });
    }
    bool Enter(const std::string& first = "robin", const std::string& second = "neighbour") {
        // Added before ConnectAsync, so that the success cannot go by unheard.
        Second->ConnectionSucceed.Add([this] { Second->StartReceive(); });
        if (!Play.Connect() || !Second->ConnectAsync("127.0.0.1", Play.Server.Port()) ||
            !Until([this] { return Second->Connected(); }))
            return false;
        First.Send(Messages::Auth{.EntityId = first});
        Second->Send(Messages::Auth{.EntityId = second});
        int there = 0;
        First.Send(Messages::Ready{}).On<Messages::OK>([&](const auto&) { ++there; });
        Second->Send(Messages::Ready{}).On<Messages::OK>([&](const auto&) { ++there; });
        return Until([&] { return there == 2; });
    }
};
