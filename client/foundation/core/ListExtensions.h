#pragma once

#include <algorithm>
#include <cstddef>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "core/StringExtensions.h"
#include "engine/math/Random.h"

// What the standard algorithms lack. Lists are vectors, arrays and spans.
namespace Utils::Extensions {

// `otherwise` for an index outside the list.
template <class List, class T = typename List::value_type>
T Get(const List& source, std::ptrdiff_t index, T otherwise = {}) {
    return index >= 0 && index < std::ssize(source) ? source[static_cast<std::size_t>(index)] : otherwise;
}

// -1 when no text equals `value` in any letter case.
template <class List>
int IndexOfIgnoreCase(const List& source, std::string_view value) {
    const auto found =
        std::ranges::find_if(source, [&](std::string_view text) { return EqualsIgnoreCase(text, value); });
    return found == std::end(source) ? -1 : static_cast<int>(found - std::begin(source));
}

// Any element, each with the same chance.
template <class List>
auto& Random(List& source) {
    if (source.empty())
        throw std::logic_error("NoElements");
    return source[static_cast<std::size_t>(engine::Random::Range(0, static_cast<int>(source.size())))];
}

template <class List>
void Shuffle(List& source) {
    for (std::size_t i = source.size(); i >= 2; --i)
        std::swap(source[static_cast<std::size_t>(engine::Random::Range(0, static_cast<int>(i)))], source[i - 1]);
}

// `count` elements, at least one, in random order. None comes again before all have come.
template <class T>
std::vector<T> ShuffleTake(std::vector<T> source, int count) {
    if (source.empty())
        throw std::logic_error("NoElements");
    std::vector<T> taken;
    do {
        const std::size_t place = taken.size() % source.size();
        if (place == 0)
            Shuffle(source);
        taken.push_back(source[source.size() - 1 - place]);
    } while (--count > 0);
    return taken;
}

// In parts of `splitCount` elements; the last one holds the rest.
template <class T>
std::vector<std::vector<T>> Split(const std::vector<T>& source, int splitCount) {
    if (splitCount <= 0)
        throw std::invalid_argument("invalid split count");
    std::vector<std::vector<T>> parts;
    for (auto begin = source.begin(); begin != source.end();) {
        const auto end = begin + std::min<std::ptrdiff_t>(splitCount, source.end() - begin);
        parts.emplace_back(begin, end);
        begin = end;
    }
    return parts;
}
}
