/*
 * Converts between values, MessagePack bytes and hexadecimal text for the message tests. PackedHex
 * packs a value and returns lowercase digits without blanks, and UnpackedHex goes the other way.
 * Expected rows with blanks must pass through Hex, or ToHex and FromHex, before being compared.
 */
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/MessagePack.h"
#include "engine/types/Reflect.h"

// The bytes of a message as a row of hexadecimal digits, to be compared with known ones. Blanks may part them.

inline std::string ToHex(std::span<const std::uint8_t> bytes) {
    std::string text;
    for (const std::uint8_t byte : bytes)
        for (const int digit : {byte >> 4, byte & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

// Only the space character is skipped. Digits are taken in pairs, so their number should be even,
// and std::stoi throws on a pair that does not start with a hexadecimal digit.
inline std::vector<std::uint8_t> FromHex(std::string_view hex) {
    std::string digits;
    for (const char digit : hex)
        if (digit != ' ')
            digits += digit;
    std::vector<std::uint8_t> bytes;
    for (std::size_t i = 0; i < digits.size(); i += 2)
        bytes.push_back(static_cast<std::uint8_t>(std::stoi(digits.substr(i, 2), nullptr, 16)));
    return bytes;
}

// Known bytes without their blanks.
inline std::string Hex(std::string_view hex) {
    return ToHex(FromHex(hex));
}

// A hint of true puts the kind number of the message in front of its fields.
template <class T>
std::string PackedHex(const T& value, bool hint = false) {
    // A message has to fit into these 4096 bytes.
    std::vector<std::uint8_t> buffer(4096);
    engine::PackWriter writer(buffer);
    engine::Pack(writer, engine::TypeOf<T>(), &value, hint);
    return ToHex({buffer.data(), writer.Size()});
}

template <class T>
T UnpackedHex(std::string_view hex) {
    const std::vector<std::uint8_t> bytes = FromHex(hex);
    engine::PackReader reader(bytes);
    T value{};
    engine::Unpack(reader, engine::TypeOf<T>(), &value);
    return value;
}
