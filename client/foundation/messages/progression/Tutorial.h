#pragma once

#include <cstdint>
#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// The tutorial has come to a point at which the server has something to do.
struct TutorialEvent {
    std::string Event;
    REFLECTED_MESSAGE(701)
};

// Nobody sends or handles it.
struct GuideProgress {
    std::uint8_t Seq = 0;
    REFLECTED_MESSAGE(702)
};
}
