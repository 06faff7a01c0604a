#pragma once

#include <string_view>

// A stopwatch for stretches of code, which may lie in each other. The log shows what they took.
class SimpleProfiler {
public:
    static void Begin(std::string_view text);
    static void End();  // throws without a Begin
};
