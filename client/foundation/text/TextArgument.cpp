/*
 * Turns values into arguments for placeholders and reads numbers back out of them, with one strict
 * parser for floats and texts.
 */
#include "text/TextArgument.h"

#include <charconv>

#include "engine/text/Concat.h"

namespace L10N {

namespace {
bool Parse(std::string_view text, double& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars stops at the first sign that it can't use, so the end is checked too: "12" is a
    // number, "12a" is none.
    return !text.empty() && error == std::errc() && end == text.data() + text.size();
}
}

// 0.1f is shown as 0.1, though as a double it is 0.10000000149.
TextArgument::TextArgument(float number) : Value(static_cast<double>(number)) {
    Parse(engine::Concat(number), std::get<double>(Value));
}

TextArgument::TextArgument(const NamedArguments& named) : Value(std::make_shared<const NamedArguments>(named)) {}

bool TextArgument::AsNumber(double& number) const {
    if (const auto* text = std::get_if<std::string>(&Value))
        return Parse(*text, number);
    if (const auto* whole = std::get_if<std::int64_t>(&Value))
        number = static_cast<double>(*whole);
    else if (const auto* real = std::get_if<double>(&Value))
        number = *real;
    else
        return false;
    return true;
}
}
