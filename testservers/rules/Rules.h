#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/Point2.h"

namespace Messages {
struct Item;
struct Touch;
struct Touched;
}

namespace TestServers {

class Session;

// What the game server does for one feature of the game. Its constructor says what answers the feature's messages:
//
//   MailRules::MailRules(GameServer& server) {
//       server.On<Messages::ReadMail>([this](Session& session, const Messages::ReadMail& message, const auto& header)
//       {...});
//   }
class Rules {
public:
    virtual ~Rules() = default;

    // Whether it is about those who live on the home island. It hears nothing of players who are elsewhere.
    virtual bool IsOfHome() const { return false; }

    virtual void OnEnter(Session&) {}  // a player has come into the world
    virtual void OnLeave(Session&) {}  // he has gone, or his connection has
    // Whether it knows this cheat, and has answered it.
    virtual bool OnCheat(Session&, const std::vector<std::string>& /*words*/, std::uint32_t /*request*/) {
        return false;
    }
    virtual void OnChunk(Session&, const Point2& /*chunk*/) {}  // he has come to another part of the island
    virtual void OnTouch(Session&, const Messages::Touch&, Messages::Touched&) {}  // what it knows of a touched thing
    // He has done something that others may care about: "gather" a "branch", "build" a "campfire".
    virtual void OnDeed(Session&, const std::string& /*deed*/, const std::string& /*what*/) {}
    // Whether it has taken things that he put into something: a catapult keeps no inventory.
    virtual bool OnPutIn(Session&, const std::string& /*owner*/, const std::vector<std::string>& /*itemIds*/) {
        return false;
    }
    // Whether it has handed him things that lay in something of its own.
    virtual bool OnTakeOut(Session&, const std::string& /*owner*/, const std::vector<std::string>& /*itemIds*/) {
        return false;
    }
    // Whether it has used this thing of his, which is gone then.
    virtual bool OnUse(Session&, const Messages::Item&) { return false; }
    virtual void OnDepart(Session&) {}  // he walks on, and has stopped what he did
    virtual void OnPoll() {}            // what happens by itself; called many times a second
};
}
