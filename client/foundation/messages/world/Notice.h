#pragma once

#include <cstdint>

#include "engine/types/Reflected.h"
#include "net/ServerText.h"

namespace Messages {

// A notice from either server, shown as a system message.
struct Text {
    OptionalServerText _Text;
    REFLECTED_MESSAGE(222)
};

// An announcement to all players, shown as a system message and in the chat.
struct Announce {
    OptionalServerText Text;
    std::uint8_t Level = 0;
    REFLECTED_MESSAGE(322)
};
}
