#pragma once

#include <exception>
#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "engine/log/Log.h"
#include "engine/types/OrderedMap.h"

// Reports errors to the service that collects them. Where a build has no address of one, they are only counted.
class ErrorReporter {
public:
    enum class Level { Fatal, Error, Warning, Info, Debug };
    using Details = engine::OrderedMap<std::string, std::string>;

    // "https://public:secret@host/project"; read from the resource "error_service" on first use.
    static std::string ServiceAddress;

    // Rewrites the text of a report before it leaves, to keep something out of it. None is set.
    static std::function<std::string(std::string)> LogScrubber;

    // An error of this run, once for each distinct stack. True for one that is new.
    static bool HandleLog(const engine::Log::Entry& entry);

    static void CheckCrashReports();  // those that the device kept from earlier runs

    static void CaptureMessage(std::string_view message, Level level = Level::Info, Details tags = {},
                               Details extra = {});
    static void CaptureException(const std::exception& error, Details tags = {}, Details extra = {});

private:
    static std::set<std::string> _logSet;
};
