#pragma once

#include "messages/entities/PlayerDisplay.h"

namespace Player {

// What anyone may know of a player.
struct PlayerInfo {
    bool Valid = false;  // the player exists
    bool IsMale = true;
    Messages::PlayerDisplay Display;
};
}
