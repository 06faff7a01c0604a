#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include <rapidjson/document.h>

#include "engine/types/Json.h"

// Reads the values that others have put into the account kit. They are JSON written freely: names without quotes, '='
// or
// '=>' for ':', ';' for ',', comments, hexadecimal numbers, and lists with gaps.
class JSONTokener {
public:
    // An object; empty for a text that begins with something else. What stands behind it is not looked at. Throws
    // engine::JsonError with the place, never with the text: there are tokens in it.
    static engine::JsonDocument ReadObject(std::string_view text);

private:
    using Value = rapidjson::Value;

    explicit JSONTokener(std::string_view text) : _text(text) {}

    Value NextValue();
    Value ReadObject();
    Value ReadArray();
    Value ReadLiteral();
    std::string ReadString(char quote);
    void ReadEscape(std::string& text);
    char32_t ReadCharacter();
    char32_t ReadCodeUnit();

    char NextClean();  // behind blanks and comments; 0 at the end
    bool TrySkip(std::string_view signs);
    [[noreturn]] void Fail(std::string_view what) const;
    Value TextOf(std::string_view text);

    const std::string_view _text;
    std::size_t _pos = 0;
    int _depth = 0;
    rapidjson::Document _tree;
};
