#pragma once

#include <string>
#include <string_view>

namespace engine {

// Changes the letters A to Z alone, alike on every device.
std::string ToLowerAscii(std::string_view text);
}
