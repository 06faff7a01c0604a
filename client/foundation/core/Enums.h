#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {
struct Type;
std::string_view NameOf(const Type& enumeration, std::int64_t value);
}

namespace Utils {

// What the type table knows of an enumeration.
std::vector<std::int64_t> EnumValues(const engine::Type& enumeration);  // ascending, negative ones last
std::int64_t LargestEnumValue(const engine::Type& enumeration);
std::optional<std::int64_t> ParseEnum(const engine::Type& enumeration, std::string_view text);

// The declared values of an enumeration.
template <class T>
struct Enums {
    // Ascending, but negative ones such as `Invalid` come last.
    static const std::vector<T>& All() {
        static const std::vector<T> all = [] {
            std::vector<T> values;
            for (const std::int64_t value : EnumValues(ReflectionOf(T{})))
                values.push_back(static_cast<T>(value));
            return values;
        }();
        return all;
    }
    static std::vector<T> Greater(T than) {
        std::vector<T> greater;
        for (const T value : All())
            if (value > than)
                greater.push_back(value);
        return greater;
    }
    static std::string_view NameOf(T value) {  // empty for a value that is not declared
        return engine::NameOf(ReflectionOf(T{}), static_cast<std::int64_t>(value));
    }
    static T Max() { return static_cast<T>(LargestEnumValue(ReflectionOf(T{}))); }
};

namespace Extensions {

// A declared name in any letter case, several joined by commas, or a number, declared or not.
template <class T>
std::optional<T> TryEnum(std::string_view source) {
    const auto value = ParseEnum(ReflectionOf(T{}), source);
    return value ? std::optional(static_cast<T>(*value)) : std::nullopt;
}
template <class T>
T ToEnum(std::string_view source, T otherwise = T{}) {
    return TryEnum<T>(source).value_or(otherwise);
}
}
}
