#pragma once

#include <string>

#include "engine/types/Reflected.h"
#include "net/ServerText.h"

// The messages of the connection itself: logging in, generic answers, notices, keep-alives and clock samples.
namespace Messages {

// Logs in to the game server, which answers with Welcome (see Welcome.h).
struct Auth {
    std::string EntityId;
    std::string SessionToken;
    std::string ClientVersion;
    std::string DeviceModel;
    REFLECTED_MESSAGE(1)
};

// The scene is loaded: the server may send what is in it. It answers OK.
struct Ready {
    REFLECTED_MESSAGE(20)
};

struct Keepalive {
    REFLECTED_MESSAGE(254)
};

// A push notification that reaches the player through the game server.
struct PushFallback {
    std::string JsonData;
    REFLECTED_MESSAGE(1021)
};

struct Error {
    std::string TypeName;
    OptionalServerText Text;
    REFLECTED_MESSAGE(1022)
};

struct Info {
    std::string Text;
    REFLECTED_MESSAGE(1023)
};

struct Abort {
    OptionalServerText Text;
    REFLECTED_MESSAGE(1024)
};

struct OK {
    REFLECTED_MESSAGE(1231)
};

struct Failed {
    REFLECTED_MESSAGE(1232)
};

struct TimedOut {
    REFLECTED_MESSAGE(3650)
};

struct GetClock {
    double Time = 0;  // the device's clock when the request leaves
    REFLECTED_MESSAGE(4000)
};

struct Clock {
    double ClientTime = 0;  // the request's Time
    double ServerTime = 0;
    REFLECTED_MESSAGE(4001)
};

struct RelayBase {
    double SentAt = 0;
    REFLECTED
};
}
