/*
 * Shapes and draws the box face, which needs no font file: a glyph's id is simply its character,
 * and its size follows from arithmetic alone.
 */
#include "engine/ui/text/FontFace.h"

#include <algorithm>
#include <cmath>

namespace engine::ui {

namespace {
constexpr char32_t LastLatin = 0x24F;
}

void BoxFace::Shape(std::u32string_view text, std::vector<ShapedGlyph>& glyphs) const {
    for (std::size_t i = 0; i < text.size(); ++i)
        glyphs.push_back({.Id = text[i], .Character = i, .Advance = text[i] <= LastLatin ? 0.5f : 1.0f});
}

GlyphPicture BoxFace::Draw(std::uint32_t glyph, float pixelSize, float outline) const {
    // Spaces and control characters have an advance but no picture.
    if (glyph <= U' ')
        return {};
    const auto grown = static_cast<int>(std::ceil(outline));
    const auto height = std::max(3, static_cast<int>(pixelSize * 0.8f)) + 2 * grown;
    const auto width = std::max(3, static_cast<int>(pixelSize * (glyph <= LastLatin ? 0.4f : 0.85f))) + 2 * grown;
    // At 20 pixels a Latin box is 8 wide and 16 high. An outline of 2 makes it 12 by 20, with Left
    // at -1 and Top at 18, so it grows evenly around the same middle.
    GlyphPicture picture{.Left = 1 - grown, .Top = height - grown, .Width = width, .Height = height, .Alpha = {}};
    picture.Alpha.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    const int edge = 1 + 2 * grown;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (x < edge || y < edge || x >= width - edge || y >= height - edge)
                picture.Alpha[static_cast<std::size_t>(y * width + x)] = 255;
    return picture;
}
}
