#pragma once

#include <cstddef>
#include <functional>

namespace engine {

// Two values that travel together. Documents and messages write them side by side, without names.
template <class T1, class T2>
struct Pair {
    T1 Item1{};
    T2 Item2{};

    friend bool operator==(const Pair&, const Pair&) = default;
};
}

template <class T1, class T2>
struct std::hash<engine::Pair<T1, T2>> {
    std::size_t operator()(const engine::Pair<T1, T2>& pair) const {
        return std::hash<T1>()(pair.Item1) * 31 + std::hash<T2>()(pair.Item2);
    }
};
