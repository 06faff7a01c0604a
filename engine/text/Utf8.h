#pragma once

#include <string>
#include <string_view>

namespace engine {

bool IsUtf8(std::string_view text);

// The text with U+FFFD in place of what is not UTF-8.
std::string ToValidUtf8(std::string_view text);

// Takes the next character off the front of `text`; U+FFFD for a broken one.
char32_t TakeCharacter(std::string_view& text);

void AppendUtf8(std::string& text, char32_t character);
}
