#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/text/FontFace.h"
#include "engine/ui/text/Markup.h"

namespace engine::ui {

class Font;

// The smallest part of a text that no line break tears apart: a sign with its marks, or an empty space.
struct Cluster {
    const FontFace* Face = nullptr;
    std::vector<ShapedGlyph>::size_type FirstGlyph = 0;
    std::size_t GlyphCount = 0;
    float Width = 0;  // units, as the advances of its glyphs
    std::size_t Piece = 0;
    char32_t Character = 0;  // 0 for an empty space
};

// A text whose signs are chosen but whose lines are not broken yet.
struct ShapedText {
    std::vector<TextPiece> Pieces;
    std::vector<ShapedGlyph> Glyphs;
    std::vector<Cluster> Clusters;
    float FontSize = 0;
    float Baseline = 0;  // that of the first font, on which all others stand
};

ShapedText ShapeText(Font& font, std::string_view text, float fontSize, bool hasMarkup, bool isBold = false,
                     bool isItalic = false);

struct Arrangement {
    float Scale = 1;      // of all font sizes
    float MaxWidth = 0;   // where lines break; 0 is no limit
    float MaxHeight = 0;  // lines that begin lower are left out; 0 is no limit
    bool IsMultiLine = true;
    Vec2 Spacing{0};      // between signs, between lines
    float Alignment = 0;  // 0 left, 0.5 middle, 1 right
};

struct PlacedGlyph {
    const FontFace* Face = nullptr;  // none for empty spaces and lines
    std::uint32_t Id = 0;
    Vec2 Pen{0};  // on the baseline, from the text's upper left corner, y up
    float Size = 0;
    std::size_t Piece = 0;
    float Space = 0;   // width of an empty space
    float Stroke = 0;  // length of an underline or of a line that strikes out
};

struct TextLayout {
    std::vector<PlacedGlyph> Glyphs;
    Vec2 Size{0};
    bool Fits = true;         // nothing was left out or sticks out
    bool HasCutWord = false;  // a word was wider than the line
};

// Lines break at spaces and between Chinese or Japanese signs. Korean words stay whole unless wider than the line.
TextLayout Arrange(const ShapedText& text, const Arrangement& how);

constexpr float LinePitch = 1.36f;  // from one baseline to the next, as a share of the font size
}
