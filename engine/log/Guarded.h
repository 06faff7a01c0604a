#pragma once

#include <string_view>

namespace engine {

namespace Log {
void CurrentException(std::string_view whileDoing);
}

// Runs a call that must not keep others from theirs: what it throws is written to the log and goes no further. False
// then.
template <class Call>
bool Guarded(std::string_view whileDoing, Call&& call) {
    try {
        call();
        return true;
    } catch (...) {
        Log::CurrentException(whileDoing);
        return false;
    }
}

// Calls each of those who wait for the same news.
template <class Calls, class... Arguments>
void CallAll(const Calls& calls, Arguments&&... arguments) {
    for (const auto& call : calls)
        if (call)
            Guarded("One of several who waited", [&] { call(arguments...); });
}
}
