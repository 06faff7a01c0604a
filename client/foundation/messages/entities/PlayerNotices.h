#pragma once

#include <string>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"
#include "shared/Teleport.h"

// What players show to each other beyond their movement. `SentAt` is the sender's server time in seconds.
namespace Messages {

// Who a notice is about, and where on the ground that player stands.
struct PlayerInfo {
    std::string PlayerId;
    engine::Vec2 Position{};
    REFLECTED
};

// A player enters or leaves combat mode.
struct PlayerBattle {
    double SentAt = 0;
    Messages::PlayerInfo PlayerInfo;
    bool IsAimMode = false;
    REFLECTED_MESSAGE(1002)
};

// A player aims at somebody else; `Target` is empty for nobody.
struct PlayerAimTarget {
    double SentAt = 0;
    Messages::PlayerInfo PlayerInfo;
    std::string Target;
    REFLECTED_MESSAGE(1010)
};

// A voice clip, as Base64 text.
struct PlayerVoice {
    std::string PlayerId;
    std::string VoiceData;
    REFLECTED_MESSAGE(1017)
};

// The server has moved the player to a tile.
struct Teleported {
    Point2 Tile;
    Shared::Teleport::TeleportType Type = Shared::Teleport::TeleportType::Invalid;
    REFLECTED_MESSAGE(2037)
};

// Nobody sends or handles the notices from here on.
struct PlayerCharge {
    double SentAt = 0;
    Messages::PlayerInfo PlayerInfo;
    std::string Target;
    REFLECTED_MESSAGE(1015)
};

struct PlayerChangeCostume {
    double SentAt = 0;
    Messages::PlayerInfo PlayerInfo;
    std::string Name;
    REFLECTED_MESSAGE(1014)
};

struct PlayerChangeEquip {
    double SentAt = 0;
    Messages::PlayerInfo PlayerInfo;
    std::string Name;
    REFLECTED_MESSAGE(1013)
};

struct PlayerChangeGender {
    Messages::PlayerInfo PlayerInfo;
    bool Male = false;
    REFLECTED_MESSAGE(1018)
};

struct PlayerUseCampfire {
    double SentAt = 0;
    Messages::PlayerInfo PlayerInfo;
    REFLECTED_MESSAGE(1009)
};
}
