#pragma once

#include <string>
#include <string_view>

namespace engine::Assets {

// Where a file that comes with the program lies, for those who read it bit by bit, such as films.
std::string FileOf(std::string_view path);
}
