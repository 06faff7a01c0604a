/*
 * Builds label markup for colored text and icons; the text and names go in unescaped.
 */
#pragma once

#include <string>
#include <string_view>

#include "core/ColorExtensions.h"
#include "engine/text/Concat.h"

// Markup that labels understand.
namespace UIExtension {

// The code comes without brackets: "48" with "FFCC00" gives "[FFCC00]48[-]".
inline std::string ToEncodedColor(std::string_view text, std::string_view colorCode) {
    return engine::Concat('[', colorCode, ']', text, "[-]");
}
inline std::string ToEncodedColor(std::string_view text, const engine::Color& color) {
    return ToEncodedColor(text, Utils::Extensions::ToHex(color));
}
inline std::string ToEncodedIcon(std::string_view name) {
    return engine::Concat("[icon=", name, ']');
}
}
