#pragma once

#include "engine/types/Reflected.h"
#include "net/ServerText.h"

namespace Messages {

// A notice from either server, shown as a system message.
struct Text {
    OptionalServerText _Text;
    REFLECTED_MESSAGE(222)
};

struct Null {
    REFLECTED_MESSAGE(255)
};
}
