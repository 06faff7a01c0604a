#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string Gzip(std::string_view bytes);  // throws std::runtime_error when there is no memory for it
}
