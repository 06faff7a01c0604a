/*
 * Writes numbers for people from a decimal form: the digits without outer zeros, the place of the
 * point, and the sign apart. The constructors bring integers and doubles into that form, and
 * Format then picks a standard or a custom pattern, shifts the point for percentages, rounds a
 * copy and writes it with the separators of the culture. Zero has no digits and its point at 0,
 * which the other steps rely on.
 */
#include "text/NumberFormat.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "engine/text/Concat.h"
#include "text/Culture.h"

namespace L10N {

using std::string_view;

namespace {
void DropZeros(std::string& digits) {
    // A text of zeros alone becomes empty, since npos + 1 is 0.
    digits.resize(digits.find_last_not_of('0') + 1);
}
}

Decimal::Decimal(std::int64_t number) : _digits(engine::Concat(number)), _isNegative(number < 0) {
    // Erases one character for a minus and none otherwise. The number itself is never negated, so
    // the smallest 64-bit value works too.
    _digits.erase(0, _isNegative);
    // Taken before the zeros go: 1200 becomes "12" with the point at 4.
    _point = static_cast<int>(_digits.size());
    DropZeros(_digits);
    if (_digits.empty())
        _point = 0;
}

Decimal::Decimal(double number) : _isNegative(number < 0) {
    if (!std::isfinite(number)) {
        _name = std::isnan(number) ? "NaN" : "∞";
        return;
    }
    if (number == 0)
        return;
    // Fifteen digits are those that a double keeps of any number: "1.23450000000000e+02".
    std::array<char, 32> text;
    const char* end =
        std::to_chars(text.data(), text.data() + text.size(), std::abs(number), std::chars_format::scientific, 14).ptr;
    // The layout is fixed: one digit, the point at index 1, fourteen digits, "e" at 16 and the
    // exponent's sign at 17.
    _digits = text[0] + std::string(text.data() + 2, 14);
    DropZeros(_digits);
    const char* exponent = text.data() + 17;
    // std::from_chars accepts a minus but no plus, so a plus is stepped over.
    std::from_chars(exponent + (*exponent == '+'), end, _point);
    // Scientific form has one digit before the point, this form has none: 123.45 has exponent 2
    // and the point at 3.
    ++_point;
}

Decimal Decimal::RoundedTo(int decimals) const {
    Decimal rounded = *this;
    // How many digits survive. For 0.05 at one decimal it is -1 + 1 = 0, and the dropped 5 still
    // rounds up to 0.1; below 0 the result is zero.
    const int kept = _point + decimals;
    if (kept >= static_cast<int>(_digits.size()))
        return rounded;
    const bool isUp = kept >= 0 && _digits[static_cast<std::size_t>(kept)] >= '5';
    std::string& digits = rounded._digits;
    digits.resize(static_cast<std::size_t>(std::max(kept, 0)));
    if (isUp) {
        // A 9 that is raised turns into a dropped zero and carries on: 1.296 at two decimals goes
        // from "129" to "13". If nothing is left, as for 9.96 at one decimal, the result is "1"
        // with the point one further, 10.
        while (!digits.empty() && digits.back() == '9')
            digits.pop_back();
        if (digits.empty()) {
            digits = "1";
            ++rounded._point;
        } else {
            ++digits.back();
        }
    }
    DropZeros(digits);
    if (digits.empty())
        rounded._point = 0;
    return rounded;
}

std::string Decimal::Write(const Shape& shape, const Culture& culture) const {
    const auto digitAt = [&](int place) {
        return place >= 0 && place < static_cast<int>(_digits.size()) ? _digits[static_cast<std::size_t>(place)] : '0';
    };
    std::string text;
    for (int left = std::max(_point, shape.FewestDigits); left > 0; --left) {
        text += digitAt(_point - left);
        // `left` counts the digits from here to the point, this one included, so 1234567 gets
        // separators at 7 and 4.
        if (shape.HasGroups && left > 1 && left % 3 == 1)
            text += culture.GroupSeparator;
    }
    const int decimals = std::max(static_cast<int>(_digits.size()) - _point, shape.FewestDecimals);
    for (int i = 0; i < decimals; ++i) {
        if (i == 0)
            text += culture.DecimalPoint;
        text += digitAt(_point + i);
    }
    return text;
}

std::string Decimal::Format(string_view pattern, const Culture& culture) const {
    if (_name)
        return std::string(_isNegative ? "-" : "") + _name;
    if (pattern.empty())
        return (_isNegative ? "-" : "") + Write({}, culture);

    const char letter = static_cast<char>(pattern[0] | 0x20);
    int precision = -1;
    const char* end = pattern.data() + pattern.size();
    const bool isStandard = string_view("nfpd").find(letter) != string_view::npos &&
                            (pattern.size() == 1 || std::from_chars(pattern.data() + 1, end, precision).ptr == end) &&
                            precision <= 99;
    if (!isStandard)
        return FormatCustom(pattern, culture);

    const bool isWhole = letter == 'd';
    const int decimals = isWhole ? 0 : precision < 0 ? 2 : precision;
    Decimal shown = *this;
    // Zero is left alone, as a moved point would print it as "00".
    if (letter == 'p' && !IsZero())
        shown._point += 2;
    shown = shown.RoundedTo(decimals);
    const Shape shape{isWhole ? std::max(precision, 1) : 1, decimals, letter == 'n' || letter == 'p'};
    // The minus is dropped when rounding leaves nothing: -0.4 under "D" is "0".
    return (shown._isNegative && !shown.IsZero() ? "-" : "") + shown.Write(shape, culture) + (letter == 'p' ? "%" : "");
}

std::string Decimal::FormatCustom(string_view pattern, const Culture& culture) const {
    // Up to three parts, for positive and negative numbers and for zero.
    std::array<string_view, 3> parts;
    std::size_t count = 0;
    for (string_view rest = pattern; count < parts.size();) {
        parts[count] = rest.substr(0, rest.find(';'));
        rest.remove_prefix(std::min(parts[count++].size() + 1, rest.size()));
        if (rest.empty())
            break;
    }
    // A negative part of its own brings its own sign; an empty one, as in "0;;0", falls back to
    // the first part with a minus.
    const bool hasOwnNegative = _isNegative && count > 1 && !parts[1].empty();
    const string_view part = hasOwnNegative ? parts[1] : IsZero() && count > 2 ? parts[2] : parts[0];

    const std::size_t end = part.find_last_of("0#") + 1;
    if (end == 0)
        return std::string(part);
    const std::size_t begin = part.find_first_of("0#.");
    const string_view digits = part.substr(begin, end - begin);
    const string_view whole = digits.substr(0, digits.find('.'));
    const string_view decimals = whole.size() < digits.size() ? digits.substr(whole.size() + 1) : string_view();
    // Zeros are places that must be filled, "#" places that may be: 5 under "0.#" is "5", and 1234
    // under "#,0" is "1,234".
    const Shape shape{static_cast<int>(std::count(whole.begin(), whole.end(), '0')),
                      static_cast<int>(std::count(decimals.begin(), decimals.end(), '0')),
                      whole.find(',') != string_view::npos};

    Decimal shown = *this;
    if (part.find('%') != string_view::npos && !IsZero())
        shown._point += 2;
    // Both "0" and "#" behind the point count towards the most decimals shown.
    shown = shown.RoundedTo(static_cast<int>(decimals.size()));
    const bool hasMinus = _isNegative && !hasOwnNegative && !shown.IsZero();
    return engine::Concat(hasMinus ? "-" : "", part.substr(0, begin), shown.Write(shape, culture), part.substr(end));
}
}
