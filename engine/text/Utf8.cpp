/*
 * Checks, decodes and writes UTF-8. LengthAt holds the rules for a well-formed character;
 * TakeCharacter rests on it, and IsUtf8 does too, after trying quicker ways past the common cases.
 * ToValidUtf8 takes the characters off one by one and writes each back with AppendUtf8, so broken
 * bytes come out as U+FFFD.
 */
#include "engine/text/Utf8.h"

#include <cstdint>
#include <cstring>

namespace engine {

namespace {
constexpr char32_t Broken = 0xFFFD;

// The number of bytes of the well-formed character at `at`, 0 when it is not one.
int LengthAt(const unsigned char* at, const unsigned char* end, char32_t& character) {
    const unsigned char lead = *at;
    if (lead < 0x80) {
        character = lead;
        return 1;
    }
    // C0 and C1 could only start overlong forms, and leads from F5 up would pass U+10FFFF, so they
    // get length 0.
    const int length = lead >= 0xC2 && lead < 0xE0   ? 2
                       : lead >= 0xE0 && lead < 0xF0 ? 3
                       : lead >= 0xF0 && lead < 0xF5 ? 4
                                                     : 0;
    if (!length || end - at < length)
        return 0;
    // The mask keeps the lead's share of the character: 0x1F for two bytes, 0x0F for three, 0x07
    // for four.
    character = lead & (0x7F >> length);
    for (int i = 1; i < length; ++i) {
        if ((at[i] & 0xC0) != 0x80)
            return 0;
        character = character << 6 | (at[i] & 0x3F);
    }
    const bool isOverlong = (length == 3 && character < 0x800) || (length == 4 && character < 0x10000);
    const bool isSurrogate = character >= 0xD800 && character < 0xE000;
    return isOverlong || isSurrogate || character > 0x10FFFF ? 0 : length;
}
}

bool IsUtf8(std::string_view text) {
    if (IsAscii(text))
        return true;
    const auto* at = reinterpret_cast<const unsigned char*>(text.data());
    const auto* end = at + text.size();
    while (at != end) {
        if (end - at >= 8) {
            std::uint64_t eight;
            // Eight bytes without a high bit are ASCII and are passed at once; memcpy, since `at`
            // may be unaligned.
            std::memcpy(&eight, at, 8);
            if (!(eight & 0x8080808080808080ull)) {
                at += 8;
                continue;
            }
        }
        // Most characters of three bytes, such as Hangul.
        if (end - at >= 3 && *at > 0xE0 && *at < 0xED && (at[1] & 0xC0) == 0x80 && (at[2] & 0xC0) == 0x80) {
            // Leads E1 to EC start neither overlong forms nor surrogates, so two continuation
            // bytes are proof enough.
            at += 3;
            continue;
        }
        char32_t character;
        const int length = LengthAt(at, end, character);
        if (!length)
            return false;
        at += length;
    }
    return true;
}

char32_t TakeCharacter(std::string_view& text) {
    const auto* at = reinterpret_cast<const unsigned char*>(text.data());
    char32_t character = Broken;
    const int length = LengthAt(at, at + text.size(), character);
    // A broken byte is dropped alone, so the next call can find a good character right behind it.
    // `text` must not be empty.
    text.remove_prefix(length ? static_cast<std::size_t>(length) : 1);
    return length ? character : Broken;
}

std::string ToValidUtf8(std::string_view text) {
    std::string valid;
    valid.reserve(text.size() + 8);
    while (!text.empty())
        AppendUtf8(valid, TakeCharacter(text));
    return valid;
}

void AppendUtf8(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += static_cast<char>(character);
    } else if (character < 0x800) {
        text += static_cast<char>(0xC0 | character >> 6);
        text += static_cast<char>(0x80 | (character & 0x3F));
    } else if (character < 0x10000) {
        text += static_cast<char>(0xE0 | character >> 12);
        text += static_cast<char>(0x80 | (character >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (character & 0x3F));
    } else {
        text += static_cast<char>(0xF0 | character >> 18);
        text += static_cast<char>(0x80 | (character >> 12 & 0x3F));
        text += static_cast<char>(0x80 | (character >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (character & 0x3F));
    }
}
}
