#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"

namespace Messages {

// A point that a player drew on the ground. The point (0, 0, 0) begins a new line.
struct DrawLineBase {
    engine::Vec3 Position{};
    std::uint64_t Time = 0;  // whole seconds of server time
    REFLECTED
};

struct PlayerDrawLine {
    std::string PlayerId;
    std::vector<DrawLineBase> DrawCommands;
    REFLECTED_MESSAGE(1016)
};
}
