/*
 * Turns nested collections into readable text by mutual recursion: each `AsString` hands its
 * elements to `AppendForm`, which writes text and numbers directly and sends everything else back
 * to `AsString`. A list of the lists 1, 2 and 3 thus reads "{ { 1, 2 }, { 3 } }".
 */
#pragma once

#include <ranges>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/text/Concat.h"

// Collections as developers read them in logs.
namespace Utils::Extensions {

// Declared ahead because the list and map forms call it, while its body calls them.
template <class T>
void AppendForm(std::string& text, const T& element);

// "{ 1, 2, 3 }".
template <std::ranges::range List>
std::string AsString(const List& source) {
    std::string text = "{ ";
    // Empty before the first element, so that commas stand only between elements.
    std::string_view between;
    for (const auto& element : source) {
        text += between;
        AppendForm(text, element);
        between = ", ";
    }
    return text + " }";
}

// "{", a line for each entry, "}".
template <std::ranges::range Map>
requires requires {
    typename Map::mapped_type;
}
// A map is a range, too; the additional requirement makes this overload the more constrained one,
// and so it is chosen over the list form.
std::string AsString(const Map& source) {
    std::string text = "{\n";
    for (const auto& [key, value] : source) {
        text += "\t{ ";
        AppendForm(text, key);
        text += ", ";
        AppendForm(text, value);
        text += " },\n";
    }
    return text + "}";
}

// "1011", the first bit first.
inline std::string AsString(const std::vector<bool>& bits) {
    // As this overload is no template, it is preferred to the list form, which would fit as well.
    std::string text;
    for (const bool bit : bits)
        text += bit ? '1' : '0';
    return text;
}

template <class T>
void AppendForm(std::string& text, const T& element) {
    // Text has to be caught first: a string is also a range and would otherwise be spelled out
    // letter by letter.
    if constexpr (std::is_convertible_v<T, std::string_view> || std::is_arithmetic_v<T>)
        engine::AppendTo(text, element);
    else
        text += AsString(element);
}
}
