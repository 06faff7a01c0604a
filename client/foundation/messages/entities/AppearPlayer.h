#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/types/Reflected.h"
#include "messages/entities/Movement.h"
#include "messages/entities/Music.h"
#include "messages/entities/PlayerDisplay.h"
#include "messages/entities/Survival.h"
#include "messages/progression/Title.h"

namespace Messages {

// A player's place in a tribe. Without one, `ClanId` is empty or `RoleId` is -1.
struct Member {
    std::string EntityId;
    std::string ClanId;
    std::string ClanName;
    int RoleId = -1;
    std::optional<std::string> ApplyingClanId;  // of a tribe that has not answered yet
    REFLECTED_MESSAGE(105)
};

// A player comes into view, or the own player is put into the world.
struct AppearPlayer {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    std::string Name;
    int Freq = 0;  // radio frequency
    int Level = 0;
    Messages::Title Title;
    Messages::Member Member;
    PlayerDisplay Display;
    Messages::Move Move;
    Messages::Survival Survival;
    std::optional<Messages::Musician> Musician;
    REFLECTED_MESSAGE(90)
};
}
