/*
 * Holds the MessagePack forms that the inline paths in the header hand over, together with peeking
 * and skipping. Writing picks the shortest form that its family allows and puts it at the write
 * position once the room is checked. Reading takes a form byte, then the big-endian number or the
 * bytes that it announces, and moves the read position along. Texts and bytes come back as views
 * into the body, so the body has to outlive them. Failures throw PackError and don't wind the
 * position back.
 */
#include "engine/types/MessagePack.h"

#include <bit>
#include <cstring>
#include <limits>
#include <string>
#include <utility>

#include "engine/text/Utf8.h"

namespace engine {

void PackWriter::Full() { throw PackError("the body does not fit the packing buffer"); }

void PackWriter::LongSigned(std::int64_t value) {
    // A cast to the narrower type and back tells whether the value fits. 200 becomes -56 as an
    // int8, so it takes 0xd1 and two bytes; -33 survives and takes 0xd0.
    if (value == static_cast<std::int8_t>(value))
        Form(0xd0, static_cast<std::int8_t>(value));
    else if (value == static_cast<std::int16_t>(value))
        Form(0xd1, static_cast<std::int16_t>(value));
    else if (value == static_cast<std::int32_t>(value))
        Form(0xd2, static_cast<std::int32_t>(value));
    else
        Form(0xd3, value);
}

void PackWriter::LongUnsigned(std::uint64_t value) {
    if (value <= 0xff)
        Form(0xcc, static_cast<std::uint8_t>(value));
    else if (value <= 0xffff)
        Form(0xcd, static_cast<std::uint16_t>(value));
    else if (value <= 0xffffffff)
        Form(0xce, static_cast<std::uint32_t>(value));
    else
        Form(0xcf, value);
}

void PackWriter::LongHeader(std::size_t length, std::uint8_t form16) {
    // In these families the 32-bit form is the code after the 16-bit one, such as 0xdc and 0xdd
    // for arrays, so one parameter is enough. A length beyond 32 bits has no form and fails like a
    // full buffer.
    if (length <= 0xffff)
        Form(form16, static_cast<std::uint16_t>(length));
    else if (length <= 0xffffffff)
        Form(static_cast<std::uint8_t>(form16 + 1), static_cast<std::uint32_t>(length));
    else
        Full();
}

void PackWriter::Bytes(std::span<const std::uint8_t> bytes) {
    // Lengths up to 31 sit in the form byte. From 32 on 0xda follows at once, since the 8-bit form
    // 0xd9 is not used: 40 bytes begin with da 00 28.
    if (bytes.size() < 32)
        Byte(static_cast<std::uint8_t>(0xa0 | bytes.size()));
    else
        LongHeader(bytes.size(), 0xda);
    if (Room() < bytes.size())
        Full();
    // An empty span may hold a null pointer, which memcpy must not get even for zero bytes.
    if (!bytes.empty())
        std::memcpy(_at, bytes.data(), bytes.size());
    _at += bytes.size();
}

void PackWriter::LongText(std::string_view text) {
    const auto write = [this](std::string_view valid) {
        Bytes({reinterpret_cast<const std::uint8_t*>(valid.data()), valid.size()});
    };
    if (IsUtf8(text))
        write(text);
    else
        write(ToValidUtf8(text));
}

std::uint8_t PackReader::Take() {
    if (_at == _end)
        throw PackError("the body ends too early");
    return *_at++;
}

const std::uint8_t* PackReader::TakeBytes(std::size_t count) {
    // Comparing with what is left, before _at is moved, keeps a huge count from taking the pointer
    // past the buffer.
    if (Left() < count)
        throw PackError("the body ends too early");
    return std::exchange(_at, _at + count);
}

template <class T>
T PackReader::TakeNumber() {
    T value;
    // Numbers may lie at any address in a body, so they are copied out and not read through a cast
    // pointer.
    std::memcpy(&value, TakeBytes(sizeof(T)), sizeof(T));
    return SwapBytes(value);
}

const char* ToString(PackItem item) {
    // The order has to match that of PackItem, whose value is the index.
    static constexpr const char* names[] = {"the end", "nil",    "a boolean", "a whole number", "a float",
                                            "a text",  "a list", "a map",     "an extension"};
    return names[static_cast<int>(item)];
}

PackItem PackReader::Next() const {
    if (_at == _end)
        return PackItem::End;
    const std::uint8_t form = *_at;
    if (form < 0x80 || form >= 0xe0)
        return PackItem::Integer;
    if (form < 0xc0)
        return form < 0x90 ? PackItem::Map : form < 0xa0 ? PackItem::Array : PackItem::Text;
    // Forms below 0xc0 and from 0xe0 on are dealt with above, so 32 places cover the rest: 0xdc is
    // place 28, an array.
    static constexpr PackItem items[] = {
        PackItem::Nil,     PackItem::Other,   PackItem::Bool,    PackItem::Bool,     // 0xc0
        PackItem::Text,    PackItem::Text,    PackItem::Text,    PackItem::Other,    // 0xc4: bytes
        PackItem::Other,   PackItem::Other,   PackItem::Float,   PackItem::Float,    // 0xc8
        PackItem::Integer, PackItem::Integer, PackItem::Integer, PackItem::Integer,  // 0xcc
        PackItem::Integer, PackItem::Integer, PackItem::Integer, PackItem::Integer,  // 0xd0
        PackItem::Other,   PackItem::Other,   PackItem::Other,   PackItem::Other,    // 0xd4
        PackItem::Other,   PackItem::Text,    PackItem::Text,    PackItem::Text,     // 0xd8
        PackItem::Array,   PackItem::Array,   PackItem::Map,     PackItem::Map,      // 0xdc
    };
    return items[form - 0xc0];
}

bool PackReader::Bool() {
    const std::uint8_t form = Take();
    if (form != 0xc2 && form != 0xc3)
        throw PackError("expected a boolean");
    return form == 0xc3;
}

std::int64_t PackReader::LongInteger(std::int64_t lowest, std::int64_t highest) {
    const std::uint8_t form = Take();
    std::int64_t value;
    // The cast restores the sign of the one-byte forms: 0xff is -1, 0x05 stays 5. A small number
    // above `highest` also comes here from Integer and fails at the range check.
    if (form < 0x80 || form >= 0xe0)
        value = static_cast<std::int8_t>(form);
    else if (form == 0xcc)
        value = TakeNumber<std::uint8_t>();
    else if (form == 0xcd)
        value = TakeNumber<std::uint16_t>();
    else if (form == 0xce)
        value = TakeNumber<std::uint32_t>();
    else if (form == 0xcf) {
        const auto wide = TakeNumber<std::uint64_t>();
        // An int64 can't hold the upper half of the unsigned range, so such a value fails here
        // before the cast would turn it negative.
        if (wide > static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max()))
            throw PackError("a number is out of range");
        value = static_cast<std::int64_t>(wide);
    } else if (form == 0xd0)
        value = TakeNumber<std::int8_t>();
    else if (form == 0xd1)
        value = TakeNumber<std::int16_t>();
    else if (form == 0xd2)
        value = TakeNumber<std::int32_t>();
    else if (form == 0xd3)
        value = TakeNumber<std::int64_t>();
    else
        throw PackError("expected a whole number");
    if (value < lowest || value > highest)
        throw PackError("a number is out of range");
    return value;
}

std::uint64_t PackReader::Unsigned() {
    // Values above the int64 range come in this form alone. The others are left to Integer, which
    // also refuses negative ones.
    if (_at != _end && *_at == 0xcf) {
        ++_at;
        return TakeNumber<std::uint64_t>();
    }
    return static_cast<std::uint64_t>(Integer(0, std::numeric_limits<std::int64_t>::max()));
}

double PackReader::Number() {
    if (_at != _end && *_at == 0xca) {
        ++_at;
        return std::bit_cast<float>(TakeNumber<std::uint32_t>());
    }
    if (_at != _end && *_at == 0xcb) {
        ++_at;
        return std::bit_cast<double>(TakeNumber<std::uint64_t>());
    }
    // Integer would refuse the upper half of the unsigned range, so this form goes through
    // Unsigned. Whole numbers beyond 2^53 may be rounded.
    if (_at != _end && *_at == 0xcf)
        return static_cast<double>(Unsigned());
    return static_cast<double>(
        Integer(std::numeric_limits<std::int64_t>::min(), std::numeric_limits<std::int64_t>::max()));
}

std::span<const std::uint8_t> PackReader::Bytes() {
    const std::uint8_t form = Take();
    std::size_t length;
    // The string and the binary family are read alike, so a sender may use either. 0xa5 announces
    // five bytes.
    if ((form & 0xe0) == 0xa0)
        length = form & 0x1f;
    else if (form == 0xd9 || form == 0xc4)
        length = TakeNumber<std::uint8_t>();
    else if (form == 0xda || form == 0xc5)
        length = TakeNumber<std::uint16_t>();
    else if (form == 0xdb || form == 0xc6)
        length = TakeNumber<std::uint32_t>();
    else
        throw PackError("expected a text or bytes");
    return {TakeBytes(length), length};
}

std::string_view PackReader::LongText() {
    const auto bytes = Bytes();
    const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (!IsUtf8(text))
        throw PackError("a text is not UTF-8");
    return text;
}

std::size_t PackReader::Length(const char* expected, std::uint8_t fixForm, std::uint8_t fixMask, std::uint8_t form16) {
    const std::uint8_t form = Take();
    std::size_t count;
    // With the mask 0xf0, 0x93 matches the array form 0x90 and holds the count 3.
    if ((form & fixMask) == fixForm)
        count = form & 0x0f;
    else if (form == form16)
        count = TakeNumber<std::uint16_t>();
    else if (form == form16 + 1)
        count = TakeNumber<std::uint32_t>();
    else
        throw PackError(expected);
    if (count > Left())  // every element takes a byte at least
        throw PackError("more elements are announced than the body holds");
    return count;
}

std::size_t PackReader::LongArray() { return Length("expected an array", 0x90, 0xf0, 0xdc); }

std::size_t PackReader::Map() {
    const std::size_t count = Length("expected a map", 0x80, 0xf0, 0xde);
    // A key and a value take two bytes at least: three entries with five bytes left pass Length
    // and fail here.
    if (count * 2 > Left())
        throw PackError("more elements are announced than the body holds");
    return count;
}

void PackReader::Skip(std::size_t items) {
    // A count of pending items replaces recursion, so deep nesting costs no stack. For [1, [2, 3]]
    // it goes 1, 2, 1, 2, 1, 0.
    while (items > 0) {
        --items;
        switch (Next()) {
            case PackItem::Array: items += Array(); break;
            case PackItem::Map: items += 2 * Map(); break;
            case PackItem::Text: Bytes(); break;
            default: {
                static constexpr std::uint8_t sizes[] = {4, 8, 1, 2, 4, 8, 1, 2, 4, 8};  // 0xca to 0xd3
                // These sizes include the byte for the extension's type: 0xd4 has one byte of data
                // and takes 2.
                static constexpr std::uint8_t fixedExtensions[] = {2, 3, 5, 9, 17};      // 0xd4 to 0xd8
                const std::uint8_t form = Take();
                // Nil, booleans and small numbers match no branch, as their form byte is all there
                // is. At the end of the body Take has thrown already.
                if (form >= 0xca && form <= 0xd3)
                    TakeBytes(sizes[form - 0xca]);
                else if (form >= 0xd4 && form <= 0xd8)
                    TakeBytes(fixedExtensions[form - 0xd4]);
                else if (form == 0xc7)
                    TakeBytes(std::size_t{1} + TakeNumber<std::uint8_t>());
                else if (form == 0xc8)
                    TakeBytes(std::size_t{1} + TakeNumber<std::uint16_t>());
                else if (form == 0xc9)
                    TakeBytes(std::size_t{1} + TakeNumber<std::uint32_t>());
                else if (form == 0xc1)
                    throw PackError("an unknown form");
            }
        }
    }
}
}
