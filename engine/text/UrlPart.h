#pragma once

#include <string>
#include <string_view>

namespace engine {

// A text as one part of an address, so that no sign in it means anything there: "a/b" becomes "a%2Fb".
std::string EscapeUrlPart(std::string_view text);
std::string UnescapeUrlPart(std::string_view part);
}
