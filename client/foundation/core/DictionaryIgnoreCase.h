#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "core/StringExtensions.h"
#include "engine/types/OrderedMap.h"

// A text that equals others in any letter case.
struct TextIgnoreCase : std::string {
    using std::string::string;
    explicit TextIgnoreCase(std::string_view text) : std::string(text) {}

    friend bool operator==(const TextIgnoreCase& a, std::string_view b) {
        return Utils::Extensions::EqualsIgnoreCase(a, b);
    }
    friend bool operator==(const TextIgnoreCase& a, const TextIgnoreCase& b) { return a == std::string_view(b); }
};

template <>
struct std::hash<TextIgnoreCase> {
    std::size_t operator()(std::string_view text) const {
        std::size_t hash = 14695981039346656037ull;  // FNV-1a over the letters, whatever their case
        for (const char c : text)
            hash = (hash ^ static_cast<unsigned char>(c >= 'A' && c <= 'Z' ? c + 32 : c)) * 1099511628211ull;
        return hash;
    }
};

// A map from texts whose letter case does not matter.
template <class T>
using DictionaryIgnoreCase = engine::OrderedMap<TextIgnoreCase, T>;

// The value under `key`, else the first whose key is part of it in any letter case: "sword" answers for
// "iron_sword_01". Null when there is none.
template <class K, class T>
const T* TryGetValueWithSubStringKey(const engine::OrderedMap<K, T>& source, std::string_view key) {
    if (const T* found = source.Find(key))
        return found;
    for (const auto& [part, value] : source)
        if (!part.empty() && Utils::Extensions::ContainsIgnoreCase(key, part))
            return &value;
    return nullptr;
}
