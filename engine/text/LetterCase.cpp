/*
 * Lowers A to Z only; other bytes, such as UTF-8 sequences, stay.
 */
#include "engine/text/LetterCase.h"

namespace engine {

std::string ToLowerAscii(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z')
            c = static_cast<char>(c - 'A' + 'a');
    return lower;
}
}
