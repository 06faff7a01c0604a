#pragma once

#include <concepts>
#include <string>
#include <string_view>

namespace engine {

void AppendNumber(std::string& text, long long number);
void AppendNumber(std::string& text, unsigned long long number);
void AppendNumber(std::string& text, double number);  // the shortest digits that read back as the same number
void AppendNumber(std::string& text, float number);

// With as many decimals as asked for: "3.10".
std::string Fixed(double number, int decimals);

inline void AppendTo(std::string& text, std::string_view part) {
    text += part;
}
inline void AppendTo(std::string& text, char part) {
    text += part;
}
template <std::same_as<bool> T>
void AppendTo(std::string& text, T part) {
    text += part ? "True" : "False";
}
template <std::integral T>
requires(!std::same_as<T, bool> && !std::same_as<T, char>) void AppendTo(std::string& text, T part) {
    if constexpr (std::signed_integral<T>)
        AppendNumber(text, static_cast<long long>(part));
    else
        AppendNumber(text, static_cast<unsigned long long>(part));
}
template <std::floating_point T>
void AppendTo(std::string& text, T part) {
    AppendNumber(text, part);
}

// One text of several parts: texts, characters and numbers, always with a point for decimals.
template <class... Parts>
std::string Concat(const Parts&... parts) {
    std::string text;
    (AppendTo(text, parts), ...);
    return text;
}
}
