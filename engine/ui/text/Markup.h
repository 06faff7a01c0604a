#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

namespace engine::ui {

// The markup of labels:
//
//   [FFD85B] or [FFD85B80] ... [-]     colours; [-] returns to the one before
//   [b] [i] [u] [s] [sup] ... [/b]     bold, italic, underlined, struck out, raised
//   [size=30] ... [/size]
//   [c] ... [/c]                       the label's own colour does not tint what is inside
//   [_40] [_x1.5]                      empty space for another widget: units, or times the font size
//
// Other brackets are text.

struct TextStyle {
    float Size = 0;
    std::optional<engine::Color> Color;
    bool IsBold = false;
    bool IsItalic = false;
    bool IsUnderlined = false;
    bool IsStruckOut = false;
    bool IsRaised = false;
    bool IsUntinted = false;
};

// A stretch of text in one style, or an empty space.
struct TextPiece {
    std::u32string Text;
    TextStyle Style;
    float Space = 0;  // its width; the piece has no text then
};

std::vector<TextPiece> ParseMarkup(std::string_view text, float fontSize);
std::string StripMarkup(std::string_view text);

// How long the markup at the start of `text` is; 0 when it is text.
std::size_t MarkupLength(std::string_view text);
}
