#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string_view>
#include <type_traits>

#include "engine/text/Utf8.h"

namespace engine {

struct Type;

// Raised for a body that does not fit its buffer and for one that is not what its type asks for.
struct PackError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Between this machine's order of bytes and that of the wire.
template <class T>
T SwapBytes(T value) {
    static_assert(std::endian::native == std::endian::little);
    if constexpr (sizeof(T) == 2)
        return static_cast<T>(__builtin_bswap16(static_cast<std::uint16_t>(value)));
    else if constexpr (sizeof(T) == 4)
        return static_cast<T>(__builtin_bswap32(static_cast<std::uint32_t>(value)));
    else if constexpr (sizeof(T) == 8)
        return static_cast<T>(__builtin_bswap64(static_cast<std::uint64_t>(value)));
    else
        return value;
}

// Writes MessagePack into a buffer that does not grow. Signed numbers always take a signed form, texts and bytes the
// string family without its 8-bit length: the servers read nothing else.
class PackWriter {
public:
    explicit PackWriter(std::span<std::uint8_t> buffer)
        : _begin(buffer.data()), _at(buffer.data()), _end(buffer.data() + buffer.size()) {}

    std::size_t Size() const { return static_cast<std::size_t>(_at - _begin); }

    void Nil() { Byte(0xc0); }
    void Bool(bool value) { Byte(value ? 0xc3 : 0xc2); }
    void Signed(std::int64_t value) {
        if (value >= -32 && value < 128)
            Byte(static_cast<std::uint8_t>(value));
        else
            LongSigned(value);
    }
    void Unsigned(std::uint64_t value) {
        if (value < 128)
            Byte(static_cast<std::uint8_t>(value));
        else
            LongUnsigned(value);
    }
    void Float(float value) { Form(0xca, std::bit_cast<std::uint32_t>(value)); }
    void Double(double value) { Form(0xcb, std::bit_cast<std::uint64_t>(value)); }
    void Text(std::string_view text) {  // what is not UTF-8 becomes U+FFFD
        if (text.size() < 32 && text.size() < Room() && IsAscii(text)) {
            *_at = static_cast<std::uint8_t>(0xa0 | text.size());
            CopyShort(_at + 1, text);
            _at += 1 + text.size();
        } else {
            LongText(text);
        }
    }
    void Bytes(std::span<const std::uint8_t> bytes);
    void Array(std::size_t count) {
        if (count < 16)
            Byte(static_cast<std::uint8_t>(0x90 | count));
        else
            LongHeader(count, 0xdc);
    }
    void Map(std::size_t count) {
        if (count < 16)
            Byte(static_cast<std::uint8_t>(0x80 | count));
        else
            LongHeader(count, 0xde);
    }

private:
    std::size_t Room() const { return static_cast<std::size_t>(_end - _at); }
    void Byte(std::uint8_t value) {
        if (_at == _end)
            Full();
        *_at++ = value;
    }
    template <class T>
    void Form(std::uint8_t form, T value) {
        if (Room() < 1 + sizeof(T))
            Full();
        *_at = form;
        const T swapped = SwapBytes(value);
        std::memcpy(_at + 1, &swapped, sizeof(T));
        _at += 1 + sizeof(T);
    }
    static void CopyShort(std::uint8_t* to, std::string_view text);
    void LongText(std::string_view text);
    void LongHeader(std::size_t length, std::uint8_t form16);
    void LongSigned(std::int64_t value);
    void LongUnsigned(std::uint64_t value);
    [[noreturn]] static void Full();

    std::uint8_t* _begin;
    std::uint8_t* _at;
    std::uint8_t* _end;
};

// What kind of item comes next in a body. `End` is none, `Other` a form that no message uses.
enum class PackItem { End, Nil, Bool, Integer, Float, Text, Array, Map, Other };
const char* ToString(PackItem item);

// Reads MessagePack. Every read names what it expects and throws when something else comes; lengths and counts are
// compared with the bytes that are left before anybody relies on them.
class PackReader {
public:
    static constexpr int MaxDepth = 64;

    explicit PackReader(std::span<const std::uint8_t> body) : _at(body.data()), _end(body.data() + body.size()) {}

    std::size_t Left() const { return static_cast<std::size_t>(_end - _at); }

    bool IsNil() const { return _at != _end && *_at == 0xc0; }
    PackItem Next() const;
    bool TakeNil() {
        const bool isNil = IsNil();
        _at += isNil;
        return isNil;
    }

    bool Bool();
    std::int64_t Integer(std::int64_t lowest, std::int64_t highest) {
        if (_at != _end && *_at < 0x80 && *_at <= highest)
            return *_at++;
        return LongInteger(lowest, highest);
    }
    std::uint64_t Unsigned();
    double Number();  // any float or integer form
    std::string_view Text() {
        if (_at != _end && (*_at & 0xe0) == 0xa0) {
            const std::string_view text(reinterpret_cast<const char*>(_at) + 1, *_at & 0x1f);
            if (text.size() < Left() && IsAscii(text)) {
                _at += 1 + text.size();
                return text;
            }
        }
        return LongText();
    }
    std::span<const std::uint8_t> Bytes();
    std::size_t Array() {
        if (_at != _end && (*_at & 0xf0) == 0x90 && (*_at & 0x0f) < Left())
            return *_at++ & 0x0f;
        return LongArray();
    }
    std::size_t Map();
    void Skip(std::size_t items = 1);

    // Counts how deep values lie in each other: nesting is limited, so that a body cannot exhaust the stack.
    class Level {
    public:
        explicit Level(PackReader& reader) : _reader(reader) {
            if (++_reader._depth > MaxDepth)
                throw PackError("nested too deeply");
        }
        ~Level() { --_reader._depth; }
        Level(const Level&) = delete;
        Level& operator=(const Level&) = delete;

    private:
        PackReader& _reader;
    };

private:
    std::uint8_t Take();
    template <class T>
    T TakeNumber();
    std::int64_t LongInteger(std::int64_t lowest, std::int64_t highest);
    std::string_view LongText();
    std::size_t LongArray();
    const std::uint8_t* TakeBytes(std::size_t count);
    std::size_t Length(const char* expected, std::uint8_t fixForm, std::uint8_t fixMask, std::uint8_t form16);

    const std::uint8_t* _at;
    const std::uint8_t* _end;
    int _depth = 0;
};

// Up to 31 bytes, in two pieces that may overlap: most texts are short, and asking the library to copy them takes
// longer.
inline void PackWriter::CopyShort(std::uint8_t* to, std::string_view text) {
    const std::size_t size = text.size();
    const auto copy = [&]<std::size_t Piece>(std::integral_constant<std::size_t, Piece>) {
        std::memcpy(to, text.data(), Piece);
        std::memcpy(to + size - Piece, text.data() + size - Piece, Piece);
    };
    if (size >= 16)
        copy(std::integral_constant<std::size_t, 16>());
    else if (size >= 8)
        copy(std::integral_constant<std::size_t, 8>());
    else if (size >= 4)
        copy(std::integral_constant<std::size_t, 4>());
    else
        for (std::size_t i = 0; i < size; ++i)
            to[i] = static_cast<std::uint8_t>(text[i]);
}

// Writes a value of the type table; a record is the array of its fields. With `hint`, its type code comes first, as
// for the members of unions.
void Pack(PackWriter& writer, const Type& type, const void* value, bool hint = false);

// Reads what Pack writes. Surplus elements are passed over, missing ones fail.
void Unpack(PackReader& reader, const Type& type, void* value);
}
