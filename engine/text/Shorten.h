#pragma once

#include <string>
#include <string_view>

namespace engine {

// The text itself, or its first characters and three dots.
std::string Shorten(std::string_view text, int longest);
}
