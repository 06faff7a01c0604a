#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

namespace engine {

// Looks at eight characters at a time; the last ones may be looked at twice.
inline bool IsAscii(std::string_view text) {
    const auto highBits = [&text]<class Word>(std::size_t at, Word) {
        Word characters;
        std::memcpy(&characters, text.data() + at, sizeof(Word));
        return characters & static_cast<Word>(0x8080808080808080ull);
    };
    const std::size_t size = text.size();
    if (size >= 8) {
        std::uint64_t found = highBits(size - 8, std::uint64_t{});
        for (std::size_t at = 0; at + 8 < size; at += 8)
            found |= highBits(at, std::uint64_t{});
        return !found;
    }
    if (size >= 4)
        return !(highBits(0, std::uint32_t{}) | highBits(size - 4, std::uint32_t{}));
    char found = 0;
    for (const char character : text)
        found |= character;
    return !(found & 0x80);
}

bool IsUtf8(std::string_view text);

// The text with U+FFFD in place of what is not UTF-8.
std::string ToValidUtf8(std::string_view text);

// Takes the next character off the front of `text`; U+FFFD for a broken one.
char32_t TakeCharacter(std::string_view& text);

void AppendUtf8(std::string& text, char32_t character);
}
