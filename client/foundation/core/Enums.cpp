/*
 * Answers questions about an enumeration from its reflected table of names and values, which each
 * call walks anew. Values travel as 64-bit integers, and the templates in the header cast them to
 * the enumeration's own type. Parsing tries a list of names, then one name, then a number.
 */
#include "core/Enums.h"

#include <algorithm>
#include <charconv>

#include "core/StringExtensions.h"
#include "engine/types/Type.h"

namespace Utils {

using Extensions::EqualsIgnoreCase;
using Extensions::Trim;

std::vector<std::int64_t> EnumValues(const engine::Type& enumeration) {
    std::vector<std::int64_t> values;
    for (const engine::Enumerator& enumerator : enumeration.Enumerators)
        values.push_back(enumerator.Value);
    // As unsigned numbers the negative ones are the largest, so -1, 1, 0 is sorted to 0, 1, -1.
    std::sort(values.begin(), values.end(), [](std::int64_t a, std::int64_t b) {
        return static_cast<std::uint64_t>(a) < static_cast<std::uint64_t>(b);
    });
    return values;
}

std::int64_t LargestEnumValue(const engine::Type& enumeration) {
    // Starting from a declared value instead of 0 gives the right answer when all are negative.
    std::int64_t largest = enumeration.Enumerators.empty() ? 0 : enumeration.Enumerators.front().Value;
    for (const engine::Enumerator& enumerator : enumeration.Enumerators)
        largest = std::max(largest, enumerator.Value);
    return largest;
}

std::optional<std::int64_t> ParseEnum(const engine::Type& enumeration, std::string_view text) {
    text = Trim(text);
    if (text.empty())
        return std::nullopt;
    const auto named = [&](std::string_view name) -> std::optional<std::int64_t> {
        for (const engine::Enumerator& enumerator : enumeration.Enumerators)
            if (EqualsIgnoreCase(enumerator.Name, name))
                return enumerator.Value;
        return std::nullopt;
    };
    // With A = 1 and B = 4, "a, B" gives 5. Each piece must be a name: "A,4" fails as a whole.
    if (text.find(',') != std::string_view::npos) {
        std::int64_t flags = 0;
        // `<=` also visits the empty piece after a trailing comma, so that "A," is turned down.
        for (std::size_t begin = 0; begin <= text.size();) {
            const std::string_view piece = text.substr(begin, text.find(',', begin) - begin);
            const auto flag = named(Trim(piece));
            if (!flag)
                return std::nullopt;
            flags |= *flag;
            begin += piece.size() + 1;
        }
        return flags;
    }
    if (const auto value = named(text))
        return value;
    // std::from_chars takes no plus sign.
    if (text.starts_with('+'))
        text.remove_prefix(1);
    std::int32_t number;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the whole text and fit into 32 bits, so "12x" gives nothing.
    return error == std::errc() && end == text.data() + text.size() ? std::optional<std::int64_t>(number)
                                                                    : std::nullopt;
}
}
