#include "engine/text/UrlPart.h"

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
        const auto byte = static_cast<unsigned char>(sign);
        escaped += '%';
        escaped += digits[byte >> 4];
        escaped += digits[byte & 15];
    }
    return escaped;
}
}
