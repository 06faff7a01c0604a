/*
 * Compares, parses, splits and recases text from data. Letters are handled byte by byte and only A
 * to Z change case, so the result does not depend on a locale and the bytes of other UTF-8
 * characters pass unchanged. Parsing trims first and answers 0 instead of failing. `Trim` and
 * `SplitAndTrim` return views into the caller's text, which has to outlive them.
 */
#include "core/StringExtensions.h"

#include <algorithm>
#include <charconv>

namespace Utils::Extensions {

namespace {
char ToLower(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c;
}
char ToUpper(char c) {
    return c >= 'a' && c <= 'z' ? static_cast<char>(c - ('a' - 'A')) : c;
}
bool IsSameLetter(char a, char b) {
    return ToLower(a) == ToLower(b);
}

template <class T>
T Parse(std::string_view digits) {
    // `from_chars` does not accept a leading plus, so it is taken off here.
    if (digits.starts_with('+'))
        digits.remove_prefix(1);
    // Words such as "inf" are no numbers here.
    const std::size_t first = digits.find_first_not_of('-');
    // `first` counts the leading minus signs: 1 for "-5", which passes, and 2 for "--5", which
    // does not. For an empty text or a lone "-" it is `npos`, also above 1, and the check ends
    // before `digits[first]` could reach outside.
    if (first > 1 || std::string_view("0123456789.").find(digits[first]) == std::string_view::npos)
        return 0;
    T number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // The whole text must be used up, so "12abc" gives 0, and so does "2.5" as an integer. A
    // number too large for the type gives 0 as well, not the nearest limit.
    return error == std::errc() && end == digits.data() + digits.size() ? number : 0;
}
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), IsSameLetter);
}

bool ContainsIgnoreCase(std::string_view source, std::string_view toCheck) {
    // An empty text is contained in everything. The search alone would deny that for an empty
    // source, where its begin is also its end.
    return toCheck.empty() ||
           std::search(source.begin(), source.end(), toCheck.begin(), toCheck.end(), IsSameLetter) != source.end();
}

std::int32_t ToInt(std::string_view source) {
    return Parse<std::int32_t>(Trim(source));
}

float ToFloat(std::string_view source) {
    std::string digits(Trim(source));
    // Commas go wherever they stand: "1,234.5" becomes 1234.5, and "1,5" becomes 15.
    std::erase(digits, ',');
    return Parse<float>(digits);
}

std::string_view Trim(std::string_view source) {
    constexpr std::string_view white = " \t\n\v\f\r";
    const std::size_t begin = source.find_first_not_of(white);
    return begin == std::string_view::npos ? std::string_view()
                                           : source.substr(begin, source.find_last_not_of(white) + 1 - begin);
}

std::vector<std::string_view> SplitAndTrim(std::string_view source, char separator) {
    std::vector<std::string_view> pieces;
    while (!source.empty()) {
        const std::string_view piece = source.substr(0, source.find(separator));
        // Emptiness is judged before trimming, so a piece of mere spaces stays as an empty one:
        // "a,, b, " gives "a", "b" and "".
        if (!piece.empty())
            pieces.push_back(Trim(piece));
        // Skips the separator too. The last piece has none behind it, and the minimum keeps the
        // removal within the text.
        source.remove_prefix(std::min(piece.size() + 1, source.size()));
    }
    return pieces;
}

std::string ToTitleCase(std::string_view source) {
    std::string text(source);
    std::transform(text.begin(), text.end(), text.begin(), ToLower);
    if (!text.empty())
        text[0] = ToUpper(text[0]);
    return text;
}

std::string ToCamelCase(std::string_view source) {
    std::string text;
    bool beginsWord = true;
    for (const char c : source) {
        // Separators are dropped and make the next letter a capital; all other letters become
        // small, so "VeryHot" turns into "Veryhot".
        if (c != '_' && c != ' ')
            text += beginsWord ? ToUpper(c) : ToLower(c);
        beginsWord = c == '_' || c == ' ';
    }
    return text;
}

std::string ToSnakeCase(std::string_view source) {
    std::string text;
    for (const char c : source) {
        // Each capital but one at the very start gets an underscore before it, so "HTTPUrl"
        // becomes "h_t_t_p_url".
        if (!text.empty() && ToLower(c) != c)
            text += '_';
        text += ToLower(c);
    }
    return text;
}
}
