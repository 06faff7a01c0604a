#pragma once

#include <set>
#include <string>

#include "engine/log/Log.h"

// Reports the errors of this run, each distinct stack once, to the service that collects them. Where a build has no
// address of one, they are only counted.
class ErrorReporter {
public:
    // "https://public:secret@host/project"; read from the resource "error_service" on first use.
    static std::string ServiceAddress;

    // True for one that is new.
    static bool HandleLog(const engine::Log::Entry& entry);

private:
    static void Send(const engine::Log::Entry& entry, const std::string& stack);

    static std::set<std::string> _logSet;
};
