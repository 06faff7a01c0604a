#pragma once

#include <string>
#include <string_view>

namespace L10N {

// Durations in words, in the player's language.
class TimedeltaFormatter {
public:
    // At most `scope` units, the largest first, down to `granularity` ("day", "hour", "min", "sec"), which is rounded
    // up: "3시간 20분".
    static std::string FormatTimedelta(double seconds, int scope, std::string_view granularity);
    static std::string ColonFormatTimedelta(double seconds);  // "05:09", "25:00:00"

    // Seconds of the smallest unit of the last text: it changes after as long.
    static int CurrentMinUnit() { return _currentMinUnit; }

private:
    static int _currentMinUnit;
};
}
