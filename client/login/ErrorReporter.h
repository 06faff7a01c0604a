#pragma once

#include <set>
#include <string>

#include "engine/log/Log.h"

// Gathers the errors of this run, each distinct stack once.
class ErrorReporter {
public:
    // True for one that is new.
    static bool HandleLog(const engine::Log::Entry& entry);

private:
    static std::set<std::string> _logSet;
};
