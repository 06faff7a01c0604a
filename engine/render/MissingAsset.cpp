/*
 * Builds the message for a missing asset and logs it only the first time, remembering the texts
 * already told in a set that a mutex guards.
 */
#include "engine/render/MissingAsset.h"

#include <mutex>
#include <set>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"

namespace engine {

void ReportMissing(std::string_view kind, std::string_view path) {
    static std::mutex mutex;  // assets also load on other threads
    static std::set<std::string> reported;
    std::string text = Concat("The ", kind, " ", path, " is missing");
    {
        const std::lock_guard lock(mutex);
        if (!reported.insert(text).second)
            return;
    }
    Log::Error(text);
}
}
