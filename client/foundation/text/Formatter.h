#pragma once

#include <span>
#include <string>
#include <string_view>

#include "text/Culture.h"
#include "text/TextArgument.h"

namespace L10N {

// Fills the placeholders of a text. A faulty one is left out, the rest is written.
//
// | placeholder | writes |
// |---|---|
// | {0}, {name} | an argument by its place, or by its name when the first argument holds names; {} is the current one |
// | {0:N0}, {0:+0;-0} | a number: see Culture |
// | {0:을}, {0:-을} | the value with the particle that fits it; the particle alone |
// | {0:lv:} | "Lv. 3" |
// | {0:min:} | seconds as a duration, down to minutes; also day, hour, sec |
// | {0:l:{}\|, } | a list: how each element is written, and what stands between them |
// | {0:apple\|apples} | one of several forms by the number |
// | {0:choose(1\|2):one\|two\|many} | one of several forms by the value |
class Formatter {
public:
    static constexpr std::size_t LongestText = 16 * 1024;  // throws std::length_error beyond it

    static std::string Format(std::string_view text, std::span<const TextArgument> arguments, const Culture& culture);
};
}
