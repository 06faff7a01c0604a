#pragma once

#include <optional>
#include <string>
#include <string_view>

// Texts with one blank: a part of today's date ("{year}", "{month}", "{day}"), or words that depend on the player
// ("{male ? he : she}").
namespace ConditionalText {

struct ConditionalExpr {
    std::string Condition;
    std::string ResultIfTrue;
    std::string ResultIfFalse;
};

std::string Format(std::string_view text);  // one that begins with "#" is a key
std::optional<ConditionalExpr> ExtractConditionalExpress(std::string_view text);
}
