#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Region {

// What an island is for.
enum class Role {
    Invalid = -1,
    Sandbox = 0,
    Tutorial = 1,
    Rural = 3,
    Risky = 4,
    Outpost = 5,
    Urban = 6,
    Safehouse = 7,
};
REFLECTED_ENUM(Role)
}
