/*
 * Cuts between characters, not inside one; the dots come on top of `longest`, so "abcd" with 2
 * becomes "ab...".
 */
#include "engine/text/Shorten.h"

#include "engine/text/Concat.h"
#include "engine/text/Utf8.h"

namespace engine {

std::string Shorten(std::string_view text, int longest) {
    std::string_view rest = text;
    for (int i = 0; i < longest && !rest.empty(); ++i)
        TakeCharacter(rest);
    return rest.empty() ? std::string(text) : Concat(text.substr(0, text.size() - rest.size()), "...");
}
}
