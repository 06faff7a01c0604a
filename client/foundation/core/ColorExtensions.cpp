/*
 * Turns "RRGGBB" text into a colour and a colour back into text, two hexadecimal digits for each
 * channel. Reading reports no errors, so a caller can't tell a mistyped text from a good one.
 */
#include "core/ColorExtensions.h"

#include <algorithm>
#include <cmath>

namespace Utils::Extensions {

engine::Color ToColor(std::string_view source) {
    if (source.size() != 6 && source.size() != 8)
        return {};
    // Whatever is no digit counts as the highest one.
    const auto digit = [&](std::size_t at) {
        const char c = source[at];
        return c >= '0' && c <= '9'   ? c - '0'
               : c >= 'a' && c <= 'f' ? c - 'a' + 10
               : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                      : 15;
    };
    const auto byte = [&](std::size_t at) { return digit(at) * 16 + digit(at + 1); };
    return engine::Color::FromBytes(byte(0), byte(2), byte(4), source.size() == 8 ? byte(6) : 255);
}

std::string ToHex(const engine::Color& color) {
    std::string text;
    for (const float part : {color.R, color.G, color.B}) {
        // Clamping first keeps the byte within 0 to 255 and both lookups within the sixteen
        // digits: 0.5 gives 127.5, rounded to 128, written "80".
        const int byte = static_cast<int>(std::nearbyint(std::clamp(part, 0.0f, 1.0f) * 255));
        text += "0123456789ABCDEF"[byte >> 4];
        text += "0123456789ABCDEF"[byte & 15];
    }
    return text;
}
}
