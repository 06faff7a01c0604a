#pragma once

#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// The server time for which the awaited event is planned.
struct ColosseumReply {
    double ScheduledAt = 0;
    REFLECTED_MESSAGE(607)
};

struct ColosseumReplyUpdated {
    std::string RequestKey;
    double ScheduledAt = 0;
    REFLECTED_MESSAGE(608)
};
}
