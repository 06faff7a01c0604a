#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/DateTime.h"

namespace L10N {

// How a language writes numbers and dates.
struct Culture {
    std::string_view MonthAndDay;  // the pattern that "m" stands for
    std::string_view DateAndTime;  // and that of "g"
    std::array<std::string_view, 12> Months;
    char DecimalPoint = '.';
    char GroupSeparator = ',';

    // Letters stand for parts of the date, as in "yyyy/MM/dd HH:mm:ss:fff", "MMMM d" or "m"; a quoted part is kept.
    std::string Format(const DateTime& time, std::string_view pattern) const;

    static const Culture Invariant;
    static const Culture& Of(std::string_view locale);  // "ko_KR"
};
}
