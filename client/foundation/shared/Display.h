#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Display {

// What a player rides.
enum class BoardingOn { Invalid = -1, None = 0, Pet = 1, AirBalloon = 2, Vehicle = 3 };
REFLECTED_ENUM(BoardingOn)
}
