#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Tells versions of a file, or long names, apart. Not for secrets: anybody can make two texts with one hash.
struct Hash128 {
    std::uint64_t High = 0;
    std::uint64_t Low = 0;

    static Hash128 Of(std::string_view bytes);
    static std::optional<Hash128> Parse(std::string_view digits);  // 32 hexadecimal ones
    std::string Text() const;

    friend bool operator==(const Hash128&, const Hash128&) = default;
};
}
