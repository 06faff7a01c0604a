/*
 * Parses loosely written JSON into a rapidjson tree by recursive descent. NextValue takes the
 * first sign that is neither blank nor comment and hands over to the reader for objects, arrays,
 * strings or bare words; each reader moves the shared `_pos` behind what it took. A sign that
 * belongs to the next value is given back by stepping back one place. Broken input ends the whole
 * reading with an engine::JsonError.
 */
#include "accountkit/JSONTokener.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <optional>

#include "engine/text/Concat.h"
#include "engine/text/LetterCase.h"
#include "engine/text/Utf8.h"

using engine::Concat;
using rapidjson::Value;

namespace {
// Objects and arrays read one another by recursion, so this bounds the use of the stack.
constexpr int MaxDepth = 1000;

// All of the text as a number; nothing for what is none.
template <class Number, class... Base>
std::optional<Number> NumberOf(std::string_view text, Base... base) {
    // from_chars takes a minus but no plus. The plus of "+-5" stays, so that this is no number.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base...);
    // A whole number beyond 64 bits ends the reading here; it is neither tried as a double nor
    // kept as a text.
    if (error == std::errc::result_out_of_range)
        throw engine::JsonError("a number is too large");
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::optional<std::int64_t> WholeNumberOf(std::string_view text) {
    // 0x1F is 31, and 010 is octal, thus 8. 08 is no octal number and leaves ReadLiteral as the
    // double 8. A sign in front makes it decimal: -010 is -10.
    if (text.starts_with("0x") || text.starts_with("0X"))
        return NumberOf<std::int64_t>(text.substr(2), 16);
    if (text.size() > 1 && text.starts_with('0'))
        return NumberOf<std::int64_t>(text.substr(1), 8);
    return NumberOf<std::int64_t>(text, 10);
}
}

engine::JsonDocument JSONTokener::ReadObject(std::string_view text) {
    if (!engine::IsUtf8(text))
        throw engine::JsonError("the text is not UTF-8");
    JSONTokener tokener(text);
    Value value = tokener.NextValue();
    // Something other than an object is still read to its end: a broken array throws, while a
    // whole one gives an empty object.
    if (!value.IsObject())
        value.SetObject();
    return engine::JsonDocument(value);
}

void JSONTokener::Fail(std::string_view what) const {
    throw engine::JsonError(Concat(what, " at character ", _pos));
}

Value JSONTokener::TextOf(std::string_view text) {
    // Passing the allocator makes rapidjson copy the characters, which may come from a temporary
    // string, as those of ReadString do.
    return Value(text.data(), static_cast<rapidjson::SizeType>(text.size()), _tree.GetAllocator());
}

bool JSONTokener::TrySkip(std::string_view signs) {
    const bool isThere = _text.substr(_pos).starts_with(signs);
    _pos += isThere ? signs.size() : 0;
    return isThere;
}

char JSONTokener::NextClean() {
    while (_pos < _text.size()) {
        if (TrySkip("/*")) {
            const std::size_t end = _text.find("*/", _pos);
            if (end == std::string_view::npos)
                Fail("Unterminated comment");
            _pos = end + 2;
        } else if (TrySkip("//") || TrySkip("#")) {
            _pos = std::min(_text.find_first_of("\r\n", _pos), _text.size());
        } else if (const char sign = _text[_pos++]; std::string_view("\t\n\r ").find(sign) == std::string_view::npos) {
            return sign;
        }
    }
    // A NUL character in the text gives 0 too, and so reads as the end.
    return 0;
}

Value JSONTokener::NextValue() {
    const char first = NextClean();
    switch (first) {
        case 0:
            Fail("End of input");
        case '{':
            return ReadObject();
        case '[':
            return ReadArray();
        case '"':
        case '\'':
            return TextOf(ReadString(first));
        default:
            --_pos;
            return ReadLiteral();
    }
}

Value JSONTokener::ReadObject() {
    if (++_depth > MaxDepth)
        Fail("Unterminated object");
    Value object(rapidjson::kObjectType);
    char sign = NextClean();
    if (sign != '}' && sign != 0)
        --_pos;
    while (sign != '}') {
        Value name = NextValue();
        // Bare names pass through ReadLiteral, so 1 or true comes back as no string and fails
        // unless it is quoted.
        if (!name.IsString())
            Fail("Names must be strings");
        if (const char separator = NextClean(); separator != ':' && separator != '=')
            Fail("Expected ':' after a name");
        TrySkip(">");
        Value value = NextValue();
        // A repeated name keeps its first place but takes the last value: {a:1, b:2, a:3} has a =
        // 3 before b.
        if (const auto known = object.FindMember(name); known != object.MemberEnd())
            known->value = value;
        else
            object.AddMember(name, value, _tree.GetAllocator());
        sign = NextClean();
        // Behind a separator another name has to follow: {a:1,} fails, unlike [1,].
        if (sign != '}' && sign != ',' && sign != ';')
            Fail("Unterminated object");
    }
    --_depth;
    return object;
}

// Nothing between two separators is a gap, and so is nothing behind the last one.
Value JSONTokener::ReadArray() {
    if (++_depth > MaxDepth)
        Fail("Unterminated array");
    Value array(rapidjson::kArrayType);
    for (bool isAfterSeparator = false;;) {
        char sign = NextClean();
        if (sign == 0)
            Fail("Unterminated array");
        if (sign == ']') {
            // [1,] is 1 and null, and [,] is two nulls, but [] stays empty.
            if (isAfterSeparator)
                array.PushBack(Value(), _tree.GetAllocator());
            break;
        }
        isAfterSeparator = true;
        if (sign == ',' || sign == ';') {
            array.PushBack(Value(), _tree.GetAllocator());
            continue;
        }
        --_pos;
        array.PushBack(NextValue(), _tree.GetAllocator());
        sign = NextClean();
        if (sign == ']')
            break;
        if (sign != ',' && sign != ';')
            Fail("Unterminated array");
    }
    --_depth;
    return array;
}

Value JSONTokener::ReadLiteral() {
    const std::size_t end = std::min(_text.find_first_of("\r\n \t\f{}[]/\\:,=;#", _pos), _text.size());
    const std::string_view literal = _text.substr(_pos, end - _pos);
    if (literal.empty())
        Fail("Expected literal value");
    _pos = end;
    const std::string word = engine::ToLowerAscii(literal);
    if (word == "null")
        return Value();
    if (word == "true" || word == "false")
        return Value(word == "true");
    // 1e3 has no point but isn't whole for from_chars either, and becomes the double 1000 below.
    if (literal.find('.') == std::string_view::npos)
        if (const auto number = WholeNumberOf(literal))
            return Value(*number);
    // from_chars also reads "nan" and "inf"; these stay texts.
    if (const auto number = NumberOf<double>(literal); number && std::isfinite(*number))
        return Value(*number);
    return TextOf(literal);
}

// NextValue has taken the opening quote. Only the same kind closes the string, so "it's" needs no
// escape.
std::string JSONTokener::ReadString(char quote) {
    std::string text;
    while (_pos < _text.size()) {
        const char sign = _text[_pos++];
        if (sign == quote)
            return text;
        if (sign == '\\')
            ReadEscape(text);
        else
            text += sign;
    }
    Fail("Unterminated string");
}

void JSONTokener::ReadEscape(std::string& text) {
    constexpr std::string_view Letters = "tbnrf", Signs = "\t\b\n\r\f";
    if (_pos == _text.size())
        Fail("Unterminated escape sequence");
    const char sign = _text[_pos++];
    // Letters and Signs match by position: n is at 2, and so is the line feed. Other signs, such
    // as quotes and the backslash, stand for themselves.
    if (const std::size_t letter = Letters.find(sign); letter != std::string_view::npos) {
        text += Signs[letter];
    } else if (sign != 'u') {
        text += sign;
    } else {
        engine::AppendUtf8(text, ReadCharacter());
    }
}

// Rare characters come as a pair. Half of one is no character.
char32_t JSONTokener::ReadCharacter() {
    constexpr char32_t FirstHigh = 0xD800, FirstLow = 0xDC00, BehindLow = 0xE000, Broken = 0xFFFD;
    const char32_t first = ReadCodeUnit();
    if (first < FirstHigh || first >= BehindLow)
        return first;
    const char32_t second = first < FirstLow && TrySkip("\\u") ? ReadCodeUnit() : 0;
    const bool isPair = second >= FirstLow && second < BehindLow;
    return isPair ? 0x10000 + ((first - FirstHigh) << 10) + (second - FirstLow) : Broken;
}

char32_t JSONTokener::ReadCodeUnit() {
    constexpr std::size_t Digits = 4;
    if (_text.size() - _pos < Digits)
        Fail("Unterminated escape sequence");
    const std::string_view digits = _text.substr(_pos, Digits);
    std::uint32_t unit = 0;
    // Anything but four hexadecimal digits stops from_chars early, a minus included, because the
    // number is unsigned.
    if (std::from_chars(digits.data(), digits.data() + Digits, unit, 16).ptr != digits.data() + Digits)
        Fail("Invalid escape sequence");
    _pos += Digits;
    return unit;
}
