#pragma once

#include <string>
#include <string_view>

#include "ui/text/TextArgument.h"

namespace L10N {

struct Culture;

// The entry point of every text that players see: looks texts up in the catalogue of the current language and fills
// their placeholders.
class T {
public:
    // A formatted text grows to this many bytes at most, whatever its arguments ask for.
    static constexpr std::size_t LongestText = 16 * 1024;

    // The translation, or `text` itself when the catalogue has none.
    static std::string _(std::string_view text);

    static std::string GetParticularString(std::string_view context, std::string_view text);

    // The translation of a message id, which may start with a context and U+0004.
    static std::string ParseMsgIdAndGetString(std::string_view msgid);
    static std::string ParseMsgIdAndGetString(std::string_view msgid, const NamedArguments& arguments);

    // How the current language writes dates.
    static const L10N::Culture& Culture();

    // Fills each "{name}" with the argument of that name. Throws std::length_error beyond LongestText.
    static std::string Format(std::string_view text, const NamedArguments& arguments);
};
}
