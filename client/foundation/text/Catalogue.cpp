/*
 * Reads a compiled gettext file into a hash table from original to translation. The constructor
 * checks the header, then walks the two tables of lengths and offsets in step and throws at the
 * first damaged entry. Keys and values are views into the file's content, which the object keeps,
 * so a lookup copies no text.
 */
#include "text/Catalogue.h"

#include <cstdint>
#include <cstring>
#include <stdexcept>

#include "engine/text/Utf8.h"

namespace L10N {

Catalogue::Catalogue(std::string file) : _file(std::move(file)) {
    constexpr std::uint32_t Magic = 0x950412de;
    bool isSwapped = false;
    const auto number = [&](std::size_t at) {
        // Every read of the header and the tables passes this check, so a short file throws
        // instead of reading past its end.
        if (at + 4 > _file.size())
            throw std::runtime_error("a catalogue is cut off");
        std::uint32_t value;
        std::memcpy(&value, _file.data() + at, 4);
        return isSwapped ? __builtin_bswap32(value) : value;
    };
    // A text ends with a zero that its length does not count.
    const auto text = [&](std::size_t entry) {
        const std::size_t length = number(entry), at = number(entry + 4);
        // The offset is tested first because the subtraction after it would wrap around for an
        // offset beyond the end. The length must stay below the rest, not equal it, so that the
        // closing zero can be read.
        if (at >= _file.size() || length >= _file.size() - at || _file[at + length] != '\0')
            throw std::runtime_error("a catalogue names a text outside itself");
        const std::string_view found = std::string_view(_file).substr(at, length);
        // Plural forms are separated by zeros, so "apple\0apples" yields "apple".
        const std::string_view first = found.substr(0, found.find('\0'));  // without plural forms
        if (!engine::IsUtf8(first))
            throw std::runtime_error("a catalogue is not in UTF-8");
        return first;
    };

    // This first read is still unswapped. A file of the other byte order shows the magic number
    // reversed, and from here on all numbers are swapped, including the one compared next.
    isSwapped = number(0) == __builtin_bswap32(Magic);
    if (number(0) != Magic)
        throw std::runtime_error("this is no catalogue");
    const std::size_t count = number(8), originals = number(12), translations = number(16);
    // Each text takes 8 bytes in both tables, 16 together. The check keeps a wrong count from
    // reserving a huge table.
    if (count > _file.size() / 16)
        throw std::runtime_error("a catalogue announces more texts than it holds");
    _texts.reserve(count);
    for (std::size_t i = 0; i < count; ++i) {
        const std::string_view original = text(originals + i * 8);
        const std::string_view translation = text(translations + i * 8);
        // If an original occurs twice, emplace keeps the first translation.
        if (!original.empty() && !translation.empty())  // the entry of the empty text is the file's header
            _texts.emplace(original, translation);
    }
}

// The pointer refers to an entry of the table and stays valid as long as the catalogue lives.
const std::string_view* Catalogue::Find(std::string_view text) const {
    const auto found = _texts.find(text);
    return found == _texts.end() ? nullptr : &found->second;
}
}
