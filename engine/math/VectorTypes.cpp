/*
 * Reads colours from the several forms they have in JSON and prints them as text. ReadColor picks
 * a reader by the kind of the JSON value, and ColorForm hands these functions to the type table.
 * What PrintColor writes, ReadHex reads back, to the nearest of 256 steps for each part.
 */
#include "engine/math/VectorTypes.h"

#include <charconv>
#include <cmath>
#include <glm/common.hpp>

#include <rapidjson/document.h>

#include "engine/types/Json.h"

namespace engine {

namespace {
Color ReadHex(std::string_view text) {
    if ((text.size() == 7 || text.size() == 9) && text[0] == '#') {
        std::uint32_t number = 0;
        const char* end = text.data() + text.size();
        // The digits must reach the end of the text, so "#FFD8XB" is refused. Six digits get an
        // opaque alpha: FFD85B becomes FFD85BFF.
        if (std::from_chars(text.data() + 1, end, number, 16).ptr == end) {
            if (text.size() == 7)
                number = number << 8 | 0xff;
            const auto part = [&](int shift) { return static_cast<float>(number >> shift & 0xff) / 255; };
            return {part(24), part(16), part(8), part(0)};
        }
    }
    throw JsonError("expected a colour such as \"#FFD85B\"");
}

Color FromRgb(std::uint32_t number) {
    const auto part = [&](int shift) { return static_cast<float>(number >> shift & 0xff) / 255; };
    return {part(16), part(8), part(0), 1};
}

// The servers write colours without the number sign, and a wrong digit counts as F.
Color ReadServerHex(std::string_view text) {
    std::uint32_t number = 0;
    for (const char digit : text.substr(0, 6)) {
        std::uint32_t value = 15;
        // A failed conversion leaves the value at 15, so "12G456" is read as 12F456.
        std::from_chars(&digit, &digit + 1, value, 16);
        number = number << 4 | value;
    }
    return FromRgb(number);
}

void ReadColor(const rapidjson::Value& json, void* value, const JsonOptions& options) {
    Color& color = *static_cast<Color*>(value);
    if (json.IsString()) {
        const std::string_view text(json.GetString(), json.GetStringLength());
        // Texts of six or more characters without the number sign go to the lenient reader, which
        // ignores what follows the sixth. Shorter ones end in the JsonError of ReadHex.
        color = text.size() >= 6 && text[0] != '#' ? ReadServerHex(text) : ReadHex(text);
    } else if (json.IsInt64()) {
        // The number is 0xRRGGBB in its low 24 bits: 16711680 is pure red.
        color = FromRgb(static_cast<std::uint32_t>(json.GetInt64()));
    } else if (json.IsArray() && json.Size() == 3) {
        Vec3 parts;
        ReadJson(TypeOf<Vec3>(), json, &parts, options);
        color = {parts.r, parts.g, parts.b, 1};
    } else {
        Vec4 parts;
        ReadJson(TypeOf<Vec4>(), json, &parts, options);
        color = {parts.r, parts.g, parts.b, parts.a};
    }
}

void PrintColor(std::string& text, const void* value) {
    const Color& color = *static_cast<const Color*>(value);
    text += '#';
    for (const float part : {color.R, color.G, color.B, color.A}) {
        // Clamped first, so that the byte stays within two digits; 0.5 gives 127.5, rounded to 128
        // and printed as 80.
        const int byte = static_cast<int>(std::lround(glm::clamp(part, 0.0f, 1.0f) * 255));
        text += "0123456789ABCDEF"[byte >> 4];
        text += "0123456789ABCDEF"[byte & 15];
    }
}

void CopyColor(void* to, const void* from) {
    *static_cast<Color*>(to) = *static_cast<const Color*>(from);
}
}

constinit const CustomForm ColorForm{.Print = PrintColor, .ReadJson = ReadColor, .Copy = CopyColor};
}
