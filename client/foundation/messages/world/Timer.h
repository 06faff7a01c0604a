#pragma once

#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// The reply to a request that takes its time: how long, in seconds.
struct Timer {
    float Duration = 0;
    REFLECTED_MESSAGE(1134)
};

// Something takes its time at an entity. All times are in seconds.
struct StartTimer {
    std::string EntityId;
    std::string Subject;
    float Current = 0;
    float Time = 0;
    float AdditionalTime = 0;
    REFLECTED_MESSAGE(124)
};

struct TimerEnded {
    std::string EntityId;
    std::string Subject;
    REFLECTED_MESSAGE(14)
};
}
