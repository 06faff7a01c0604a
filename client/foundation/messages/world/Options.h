#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"

namespace Messages {

// With options the servers switch features on and off and set their limits.
struct BoolOption {
    std::string Key;
    bool Value = false;
    REFLECTED_MESSAGE(337)
};

struct IntegerOption {
    std::string Key;
    std::int64_t Value = 0;
    REFLECTED_MESSAGE(336)
};

struct FloatOption {
    std::string Key;
    double Value = 0;
    REFLECTED_MESSAGE(335)
};

// All options, as they arrive with the welcome. Later changes come one by one.
struct Options {
    std::vector<BoolOption> Bool;
    std::vector<IntegerOption> Int;
    std::vector<FloatOption> Float;
    REFLECTED
};

// Nobody uses an option without a value.
struct Option {
    std::string Key;
    REFLECTED
};
}
