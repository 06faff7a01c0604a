/*
 * Holds the date patterns, month names and number separators of the supported languages and writes
 * dates with them. Of picks a culture by the start of a locale name, and Format walks a pattern
 * run by run, replacing each run of a known letter with a part of the date and copying the rest.
 */
#include "text/Culture.h"

#include <algorithm>

#include "engine/text/Concat.h"

namespace L10N {

namespace {
// Zeros are only added, nothing is cut: 5 with two digits gives "05", while 2024 with two digits
// stays "2024".
std::string Padded(std::int64_t number, std::size_t digits) {
    std::string text = engine::Concat(number);
    return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
}
}

// Has to stand above English, which copies these months, since objects in one source file are
// initialized in the order of their definition.
const Culture Culture::Invariant{"MMMM dd",
                                 "MM/dd/yyyy HH:mm",
                                 {"January", "February", "March", "April", "May", "June", "July", "August", "September",
                                  "October", "November", "December"}};

namespace {
const Culture English{"MMMM d", "M/d/yyyy HH:mm", Culture::Invariant.Months};
// The bytes of the Korean letters match no pattern letter, so Format copies them unchanged.
const Culture Korean{"M월 d일",
                     "yyyy-MM-dd HH:mm",
                     {"1월", "2월", "3월", "4월", "5월", "6월", "7월", "8월", "9월", "10월", "11월", "12월"}};
// The decimal point comes first, then the group separator: the reverse of the defaults.
const Culture Indonesian{"d MMMM",
                         "dd/MM/yyyy HH.mm",
                         {"Januari", "Februari", "Maret", "April", "Mei", "Juni", "Juli", "Agustus", "September",
                          "Oktober", "November", "Desember"},
                         ',',
                         '.'};

}

const Culture& Culture::Of(std::string_view locale) {
    return locale.starts_with("ko")   ? Korean
           : locale.starts_with("en") ? English
           : locale.starts_with("id") ? Indonesian
                                      : Invariant;
}

std::string Culture::Format(const DateTime& time, std::string_view pattern) const {
    // A lone "m" or "g" is short for a whole pattern. Inside a longer pattern, m stands for the
    // minutes.
    if (pattern == "m")
        pattern = MonthAndDay;
    else if (pattern == "g")
        pattern = DateAndTime;
    // Rounding down rather than toward zero keeps times before the epoch right: one millisecond
    // before it belongs to the previous day at 23:59:59.999.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(std::chrono::floor<std::chrono::milliseconds>(time - day));

    std::string text;
    while (!pattern.empty()) {
        const char letter = pattern.front();
        // The length of the run of equal letters. When the run reaches the end of the pattern, the
        // search returns npos, and the minimum brings it back to the pattern's size.
        std::size_t length = std::min(pattern.find_first_not_of(letter), pattern.size());
        const unsigned month = static_cast<unsigned>(date.month());
        switch (letter) {
            case 'y':
                text += Padded(static_cast<int>(date.year()), length);
                break;
            case 'M':
                // Four letters or more write the name, fewer the number: March is "March" for
                // "MMMM" and "03" for "MM". The calendar counts months from 1, the array from 0.
                text += length > 3 ? std::string(Months[month - 1]) : Padded(month, length);
                break;
            case 'd':
                text += Padded(static_cast<unsigned>(date.day()), length);
                break;
            case 'H':
                text += Padded(clock.hours().count(), length);
                break;
            case 'm':
                text += Padded(clock.minutes().count(), length);
                break;
            case 's':
                text += Padded(clock.seconds().count(), length);
                break;
            case 'f':
                // Padded to three digits before it is cut, so that 45 milliseconds become "045"
                // and "ff" writes "04". The value is cut, not rounded.
                text += Padded(clock.subseconds().count(), 3).substr(0, length);
                break;
            case '\'':
                // For "'at' HH" the closing quote is at 3, so the length is 4 and the two letters
                // between the quotes are copied. Letters such as d or m lose their meaning there.
                length = std::min(pattern.find('\'', 1), pattern.size() - 1) + 1;
                text += pattern.substr(1, length - 2);
                break;
            default:
                text += pattern.substr(0, length);
        }
        pattern.remove_prefix(length);
    }
    return text;
}
}
