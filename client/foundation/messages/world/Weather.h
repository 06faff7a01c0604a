#pragma once

#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// The server's current weather, by name.
struct Weather {
    std::string _Weather;
    float WeatherRatio = 0;
    REFLECTED_MESSAGE(331)
};
}
