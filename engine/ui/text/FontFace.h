#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

namespace engine::ui {

// A sign as a font writes it. Lengths are shares of the font size.
struct ShapedGlyph {
    std::uint32_t Id = 0;
    std::size_t Character = 0;  // the first one that it stands for
    float Advance = 0;
    Vec2 Offset{0};
};

// The picture of a glyph in pixels: one byte each, rows from the top, placed around the pen on the baseline.
struct GlyphPicture {
    int Left = 0;
    int Top = 0;
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Alpha;
};

// One font in one weight.
class FontFace {
public:
    virtual ~FontFace() = default;

    virtual bool Has(char32_t character) const = 0;
    virtual void Shape(std::u32string_view text, std::vector<ShapedGlyph>& glyphs) const = 0;
    // `outline` is how far the strokes are broadened on every side, in pixels.
    virtual GlyphPicture Draw(std::uint32_t glyph, float pixelSize, float outline) const = 0;

    // How far below the top of a line the baseline lies, as a share of the font size.
    virtual float Baseline() const = 0;
};

// Writes boxes: Latin signs half as wide as high, all others square. It stands in for a font that is missing, and gives
// tests exact sizes.
class BoxFace : public FontFace {
public:
    bool Has(char32_t) const override { return true; }
    void Shape(std::u32string_view text, std::vector<ShapedGlyph>& glyphs) const override;
    GlyphPicture Draw(std::uint32_t glyph, float pixelSize, float outline) const override;
    float Baseline() const override { return 0.8f; }
};
}
