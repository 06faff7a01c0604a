/*
 * Turns a text into percent escapes and back, byte by byte, so a character of several bytes
 * becomes several escapes.
 */
#include "engine/text/UrlPart.h"

#include <charconv>

namespace engine {

std::string EscapeUrlPart(std::string_view text) {
    constexpr std::string_view digits = "0123456789ABCDEF", plain = "-_.~";
    std::string escaped;
    for (const char sign : text) {
        const bool isPlain = (sign >= '0' && sign <= '9') || (sign >= 'A' && sign <= 'Z') ||
                             (sign >= 'a' && sign <= 'z') || plain.find(sign) != std::string_view::npos;
        if (isPlain) {
            escaped += sign;
            continue;
        }
        // Where char is signed, a byte from 0x80 up would shift to a negative index; as unsigned,
        // 0xC3 gives the digits "C" and "3".
        const auto byte = static_cast<unsigned char>(sign);
        escaped += '%';
        escaped += digits[byte >> 4];
        escaped += digits[byte & 15];
    }
    return escaped;
}

std::string UnescapeUrlPart(std::string_view part) {
    std::string text;
    for (std::size_t i = 0; i < part.size(); ++i) {
        unsigned byte = 0;
        const char* digits = part.data() + i + 1;
        // Both digits must be there and be hexadecimal, or the sign stays as it is: "100%" and
        // "%4G" come back unchanged.
        const bool isEscaped =
            part[i] == '%' && i + 2 < part.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
        text += isEscaped ? static_cast<char>(byte) : part[i];
        i += isEscaped ? 2 : 0;
    }
    return text;
}
}
