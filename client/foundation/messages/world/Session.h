#pragma once

#include <string>

#include "engine/types/Reflected.h"
#include "shared/System.h"
#include "shared/Teleport.h"

namespace Messages {

// The game server ends the player's stay.
struct Evicted {
    Shared::System::EvictionReason Reason = Shared::System::EvictionReason::Invalid;
    REFLECTED_MESSAGE(2052)
};

// The player has moved to an island of another server; the client enters the game again to follow.
struct Emigrated {
    Shared::Teleport::TeleportType Type = Shared::Teleport::TeleportType::Invalid;
    REFLECTED_MESSAGE(2099)
};

// Asks for the player's account to be deleted.
struct DeregisterUser {
    REFLECTED_MESSAGE(1999)
};

// Switches one of the player's status effects, such as being away from the keyboard.
struct ToggleStatusEffect {
    std::string Id;
    bool Toggle = false;
    REFLECTED_MESSAGE(2081)
};
}
