#pragma once

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

#include "engine/types/OrderedMap.h"

namespace L10N {

// A value that fills a placeholder of a text.
struct TextArgument {
    std::variant<std::monostate, bool, std::int64_t, double, std::string, std::vector<TextArgument>> Value;
};

using NamedArguments = engine::OrderedMap<std::string, TextArgument>;
}
