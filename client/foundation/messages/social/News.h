#pragma once

#include <optional>
#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// A notice for the news ticker, shown again every `Period` seconds. Without its times it begins now and lasts a day.
struct NotificationAdded {
    std::string Id;
    std::optional<double> Since;
    std::optional<double> Until;
    float Period = 0;
    std::string Text;
    REFLECTED_MESSAGE(3715)
};

struct NotificationCanceled {
    std::string Id;
    REFLECTED_MESSAGE(3716)
};
}
