/*
 * Writes durations in words or with colons. FormatTimedelta walks the units from the largest down,
 * collects their amounts and one bit for each unit shown, carries what rounding filled up, and
 * picks the text to translate by those bits. It leaves the size of the last unit in a static for
 * CurrentMinUnit, which the next text overwrites.
 */
#include "text/TimedeltaFormatter.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "text/T.h"

namespace L10N {

namespace {
struct TimedeltaUnit {
    std::string_view Name;
    int Seconds;
};
// The order matters: a unit's index is its bit in `taken`, and `taken` is the index into
// TimedeltaFormats. Hours and minutes give 2 | 4 = 6, the text "{hour}시간 {min}분".
constexpr TimedeltaUnit TimedeltaUnits[] = {{"day", 86400}, {"hour", 3600}, {"min", 60}, {"sec", 1}};

// By the units that they name: 1 days, 2 hours, 4 minutes, 8 seconds.
constexpr std::string_view TimedeltaFormats[] = {
    "",
    T::N_("{day}일"),
    T::N_("{hour}시간"),
    T::N_("{day}일 {hour}시간"),
    T::N_("{min}분"),
    T::N_("{day}일 {min}분"),
    T::N_("{hour}시간 {min}분"),
    T::N_("{day}일 {hour}시간 {min}분"),
    T::N_("{sec}초"),
    T::N_("{day}일 {sec}초"),
    T::N_("{hour}시간 {sec}초"),
    T::N_("{day}일 {hour}시간 {sec}초"),
    T::N_("{min}분 {sec}초"),
    T::N_("{day}일 {min}분 {sec}초"),
    T::N_("{hour}시간 {min}분 {sec}초"),
    T::N_("{day}일 {hour}시간 {min}분 {sec}초"),
};

// Timers without an end give durations that no calendar holds.
double Bounded(double seconds) {
    constexpr double Longest = 1e15;
    // clamp would let NaN through, and casting that or a huge value to long long is undefined.
    return std::isnan(seconds) ? 0 : std::clamp(seconds, -Longest, Longest);
}
}

int TimedeltaFormatter::_currentMinUnit = 1;

std::string TimedeltaFormatter::FormatTimedelta(double seconds, int scope, std::string_view granularity) {
    seconds = Bounded(seconds);
    constexpr int Count = std::size(TimedeltaUnits);
    long long values[Count] = {};
    unsigned taken = 0;
    int stop = -1;
    for (int i = 0; i < Count; ++i) {
        const TimedeltaUnit& unit = TimedeltaUnits[i];
        const double quotient = seconds / unit.Seconds;
        seconds = std::fmod(seconds, unit.Seconds);
        const bool isSmallest = unit.Name == granularity;
        if (isSmallest)
            stop = i;
        // Less than one of the smallest unit still gives a text: 0 seconds down to "min" are "0분".
        const bool isForced = taken == 0 && i == stop;
        if (isForced || quotient >= (taken ? 0 : 1)) {
            const double value = isSmallest || scope == 1 ? std::ceil(quotient) : std::floor(quotient);
            if (isForced || value > 0) {
                values[i] = static_cast<long long>(value);
                taken |= 1u << i;
                // The scope counts from the first unit shown, and an empty unit uses up a place:
                // 86405 seconds with scope 2 are "1일", without the seconds.
                if (scope > 0 && stop == -1)
                    stop = std::min(i + scope - 1, Count - 1);
            }
        }
        if (i == stop)
            break;
    }
    if (!taken)
        return {};
    _currentMinUnit = TimedeltaUnits[stop < 0 ? Count - 1 : stop].Seconds;

    // What was rounded up to a full unit becomes one of the next larger.
    for (int i = Count - 1; i > 0; --i)
        if ((taken >> i & 1) && values[i] >= TimedeltaUnits[i - 1].Seconds / TimedeltaUnits[i].Seconds) {
            // Going up from the smallest unit lets the carry run on: 86399 seconds down to "min"
            // with scope 2 are 23 hours and 60 minutes, then 24 hours, then 1 day.
            values[i] = 0;
            taken = (taken & ~(1u << i)) | 1u << (i - 1);
            ++values[i - 1];
        }

    NamedArguments named;
    for (int i = 0; i < Count; ++i)
        named[TimedeltaUnits[i].Name] = values[i];
    return T::_(TimedeltaFormats[taken], named);
}

std::string TimedeltaFormatter::ColonFormatTimedelta(double seconds) {
    // Fractions are cut off here: 59.9 seconds show as 00:59, while FormatTimedelta down to "sec"
    // makes them one minute.
    const auto whole = static_cast<long long>(Bounded(seconds));
    const long long hours = whole / 3600;
    if (hours < 1)
        return T::_("{0:D2}:{1:D2}", whole / 60 % 60, whole % 60);
    return T::_("{0:D2}:{1:D2}:{2:D2}", hours, whole / 60 % 60, whole % 60);
}
}
