/*
 * Hashes bytes with XXH3 and turns the hash into 32 hexadecimal digits and back, High first.
 */
#include "engine/text/Hash128.h"

#include <charconv>

#define XXH_INLINE_ALL
#include <xxhash.h>

namespace engine {

Hash128 Hash128::Of(std::string_view bytes) {
    const XXH128_hash_t hash = XXH3_128bits(bytes.data(), bytes.size());
    return {hash.high64, hash.low64};
}

std::optional<Hash128> Hash128::Parse(std::string_view digits) {
    Hash128 hash;
    const char* const middle = digits.data() + 16;
    // The length is tested before anything is read. Each half must be used up to its end, so a
    // wrong character anywhere gives nothing.
    if (digits.size() != 32 || std::from_chars(digits.data(), middle, hash.High, 16).ptr != middle ||
        std::from_chars(middle, middle + 16, hash.Low, 16).ptr != middle + 16)
        return {};
    return hash;
}

std::string Hash128::Text() const {
    char text[33];
    // Zeros fill each half to 16 digits, or Parse would refuse small values.
    std::snprintf(text, sizeof text, "%016llx%016llx", static_cast<unsigned long long>(High),
                  static_cast<unsigned long long>(Low));
    return text;
}
}
