/*
 * Writes numbers and dates by pattern, with the month names and separators of a culture. Of picks
 * one of three constant cultures, and the two Format methods read from it. A number is rounded by
 * Digits as an absolute value, trimmed, padded and grouped by the write lambda, and given its sign
 * last. A date is written field by field through Padded.
 */
#include "ui/text/Culture.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/text/Concat.h"

namespace L10N {

namespace {
// Pads with zeros on the left and never shortens: 7 with two digits gives 07, while 2024 with two
// stays 2024.
std::string Padded(std::int64_t number, std::size_t digits) {
    std::string text = engine::Concat(number);
    return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
}
}

const Culture Culture::Invariant{"MMMM dd",
                                 {"January", "February", "March", "April", "May", "June", "July", "August", "September",
                                  "October", "November", "December"}};

namespace {
const Culture Korean{"M월 d일",
                     {"1월", "2월", "3월", "4월", "5월", "6월", "7월", "8월", "9월", "10월", "11월", "12월"}};
const Culture Indonesian{"d MMMM",
                         {"Januari", "Februari", "Maret", "April", "Mei", "Juni", "Juli", "Agustus", "September",
                          "Oktober", "November", "Desember"},
                         ',',
                         '.'};

// The digits of a number that is not negative, with so many decimals; halves are rounded away from zero.
std::string Digits(double number, int decimals) {
    const double scale = std::pow(10.0, decimals);
    // The tiny extra lifts products that binary fractions leave just below a half: 1.005 with two
    // decimals scales to 100.49999999999999, which becomes 101 here and then 1.01, not 1.00.
    const double rounded = std::floor(number * scale + 0.5 + 1e-9);
    char digits[400];
    // Scaling a huge number can overflow to infinity; then the number itself is written.
    const double value = std::isfinite(rounded) ? rounded / scale : number;
    return {digits, std::to_chars(digits, digits + sizeof(digits), value, std::chars_format::fixed, decimals).ptr};
}

std::string Grouped(const std::string& whole, char separator) {
    std::string grouped;
    for (std::size_t i = 0; i < whole.size(); ++i) {
        // A separator goes in where the digits still to come are a multiple of three: 1234567 gets
        // one before the 2 and one before the 5. The first digit is left out, or 123 would start
        // with one.
        if (i > 0 && (whole.size() - i) % 3 == 0)
            grouped += separator;
        grouped += whole[i];
    }
    return grouped;
}
}

// Only the start is compared, so ko and ko-KR both find Korean. An unknown or empty locale gets
// Invariant.
const Culture& Culture::Of(std::string_view locale) {
    return locale.starts_with("ko") ? Korean : locale.starts_with("id") ? Indonesian : Invariant;
}

std::string Culture::Format(double number, std::string_view pattern) const {
    if (!std::isfinite(number))
        return std::isnan(number) ? "NaN" : number < 0 ? "-∞" : "∞";

    // Rounds to `most` decimals, then drops trailing zeros down to `fewest`. With #,##0.0# the
    // number 1234.5 becomes 1234.50, then 1234.5, then 1,234.5 in Invariant.
    const auto write = [&](double value, int fewest, int most, bool hasGroups, int wholeDigits) {
        std::string digits = Digits(value, most);
        std::string decimals;
        if (const std::size_t point = digits.find('.'); point != std::string::npos) {
            decimals = digits.substr(point + 1);
            digits.resize(point);
        }
        while (static_cast<int>(decimals.size()) > fewest && decimals.back() == '0')
            decimals.pop_back();
        // With no required whole digit the zero before the point goes away: 0.5 with #.# becomes
        // .5, and 0 with # becomes an empty text.
        if (digits == "0" && wholeDigits == 0)
            digits.clear();
        if (static_cast<int>(digits.size()) < wholeDigits)
            digits.insert(0, static_cast<std::size_t>(wholeDigits) - digits.size(), '0');
        // Grouping comes after the padding so that added zeros are grouped too: 7 with 0,000 gives
        // 0,007.
        if (hasGroups)
            digits = Grouped(digits, GroupSeparator);
        return decimals.empty() ? digits : digits + DecimalPoint + decimals;
    };
    // A minus before nothing but zeros says nothing.
    const auto withSign = [&](std::string digits) {
        const bool isZero = digits.find_first_of("123456789") == std::string::npos;
        return number < 0 && !isZero ? "-" + digits : digits;
    };
    const double size = std::abs(number);

    if (pattern.empty()) {
        std::string text = engine::Concat(number);
        std::replace(text.begin(), text.end(), '.', DecimalPoint);
        return text;
    }
    const char letter = static_cast<char>(pattern[0] | 0x20);
    int precision = -1;
    const auto parsed = std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), precision);
    // A standard form is one of these letters, in either case, with nothing or a number up to 99
    // behind it. Anything left unread makes it a custom pattern, handled below.
    if (std::string_view("nfpd").find(letter) != std::string_view::npos &&
        parsed.ptr == pattern.data() + pattern.size() && precision <= 99) {
        const int decimals = precision < 0 ? 2 : precision;
        switch (letter) {
            case 'n':
                return withSign(write(size, decimals, decimals, true, 1));
            case 'f':
                return withSign(write(size, decimals, decimals, false, 1));
            case 'p':
                return withSign(write(size * 100, decimals, decimals, true, 1) + "%");
            default:
                // Here the precision counts whole digits, not decimals: 7 with d3 gives 007.
                return withSign(write(size, 0, 0, false, std::max(precision, 1)));
        }
    }

    // Up to three parts, for positive and negative numbers and for zero.
    std::array<std::string_view, 3> parts;
    std::size_t count = 0;
    for (std::string_view rest = pattern; count < parts.size(); rest.remove_prefix(parts[count++].size() + 1)) {
        // A part as long as the rest has no semicolon behind it and is the last. Whatever follows
        // a third part is ignored.
        parts[count] = rest.substr(0, rest.find(';'));
        if (parts[count].size() == rest.size()) {
            ++count;
            break;
        }
    }
    // A negative part brings its own sign, since only the absolute value is written into it: -5
    // with 0;(0) gives (5).
    const bool hasOwnNegative = count > 1 && number < 0;
    const std::string_view part = hasOwnNegative ? parts[1] : count > 2 && number == 0 ? parts[2] : parts[0];

    const std::size_t begin = part.find_first_of("0#");
    // A part without digit places is plain text and replaces the number altogether.
    if (begin == std::string_view::npos)
        return std::string(part);
    const std::size_t end = part.find_last_of("0#") + 1;
    const std::string_view digits = part.substr(begin, end - begin);
    const std::string_view whole = digits.substr(0, digits.find('.'));
    const std::string_view decimals = whole.size() < digits.size() ? digits.substr(whole.size() + 1) : "";
    const bool isPercent = part.find('%') != std::string_view::npos;
    const std::string written =
        write(isPercent ? size * 100 : size, static_cast<int>(std::count(decimals.begin(), decimals.end(), '0')),
              static_cast<int>(decimals.size()), whole.find(',') != std::string_view::npos,
              static_cast<int>(std::count(whole.begin(), whole.end(), '0')));
    const std::string text = engine::Concat(part.substr(0, begin), written, part.substr(end));
    // A negative number that uses the first part gets its minus before the literal text as well:
    // -5 with $0 gives -$5.
    return hasOwnNegative ? text : withSign(text);
}

std::string Culture::Format(const DateTime& time, std::string_view pattern) const {
    // A lone m asks for the culture's month and day; within a longer pattern m means minutes.
    if (pattern == "m")
        pattern = MonthAndDay;
    // Rounding down, not towards zero, keeps the time of day from being negative before the epoch.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(std::chrono::floor<std::chrono::milliseconds>(time - day));

    std::string text;
    while (!pattern.empty()) {
        const char letter = pattern.front();
        // A run of one letter is one field and its length the width. It is at least 1, so each
        // turn shortens the pattern and the loop ends.
        std::size_t length = std::min(pattern.find_first_not_of(letter), pattern.size());
        const unsigned month = static_cast<unsigned>(date.month());
        switch (letter) {
            case 'y':
                text += Padded(static_cast<int>(date.year()), length);
                break;
            case 'M':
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
                // Padding comes before cutting, so 45 milliseconds with ff give 04, the leading
                // digits of 045.
                text += Padded(clock.subseconds().count(), 3).substr(0, length);
                break;
            case '\'':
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
