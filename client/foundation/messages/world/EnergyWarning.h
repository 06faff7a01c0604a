#pragma once

#include "engine/types/Reflected.h"

namespace Messages {

// The reply to an action for which the player has too little energy, so that it would cost health.
struct EnergyWarning {
    REFLECTED_MESSAGE(3648)
};

// Whether the player goes on all the same.
struct Confirm {
    bool Confirmation = false;
    REFLECTED_MESSAGE(3649)
};
}
