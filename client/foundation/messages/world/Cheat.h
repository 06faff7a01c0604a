#pragma once

#include <string>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace Messages {

// A line for the server's cheat console.
struct Cheat {
    std::string _Cheat;
    REFLECTED_MESSAGE(201)
};

struct GetCheatFlags {
    REFLECTED_MESSAGE(2088)
};

// Which cheats are switched on.
struct CheatFlags {
    engine::OrderedMap<std::string, bool> Flags;
    REFLECTED_MESSAGE(2089)
};
}
