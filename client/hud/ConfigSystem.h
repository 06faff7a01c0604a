#pragma once

#include <string_view>

// The player's settings on this device.
class ConfigSystem {
public:
    // Applies what he chose before, when the program starts.
    static void Initialize();

    // "high", "medium" or "low"; anything else becomes what suits the device. Answers what was applied.
    static std::string_view ChangeResolution(std::string_view value);
};
