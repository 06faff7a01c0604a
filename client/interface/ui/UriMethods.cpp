/*
 * Cuts links into parts and finds the registered method whose name and argument count use up
 * exactly what is left of one. Add keeps the list sorted, so that Invoke can take the first fit.
 * The parts are views into the caller's text, which has to outlive them.
 */
#include "ui/UriMethods.h"

#include <algorithm>

#include "core/StringExtensions.h"

UriTokens UriMethods::Split(std::string_view path) {
    constexpr std::string_view Separators = "/\\";
    UriTokens tokens;
    while (!path.empty()) {
        const std::size_t length = std::min(path.find_first_of(Separators), path.size());
        // Empty parts are dropped: "Shop//Gem/" gives "Shop" and "Gem".
        if (length > 0)
            tokens.push_back(path.substr(0, length));
        path.remove_prefix(std::min(length + 1, path.size()));
    }
    return tokens;
}

void UriMethods::Add(std::string_view key, int paramCount, std::function<void(const std::string_view*)> method) {
    const UriMethod added{Split(key), paramCount, std::move(method)};
    // Stops at the first entry that ranks lower, so methods of equal rank stay in the order in
    // which they were added.
    const auto place = std::find_if(_methods.begin(), _methods.end(), [&](const UriMethod& other) {
        return std::pair(other.Tokens.size(), other.ParamCount) < std::pair(added.Tokens.size(), added.ParamCount);
    });
    _methods.insert(place, added);
}

int UriMethods::Invoke(const UriTokens& tokens, int start) const {
    const auto rest = tokens.begin() + std::min<std::ptrdiff_t>(start, std::ssize(tokens));
    for (const UriMethod& method : _methods) {
        const int length = static_cast<int>(method.Tokens.size()) + method.ParamCount;
        if (tokens.end() - rest != length ||
            !std::equal(method.Tokens.begin(), method.Tokens.end(), rest, Utils::Extensions::EqualsIgnoreCase))
            continue;
        const auto arguments = rest + std::ssize(method.Tokens);
        // The array of arguments lasts only for this call.
        method.Method(std::vector(arguments, tokens.end()).data());
        return length;
    }
    return 0;
}
