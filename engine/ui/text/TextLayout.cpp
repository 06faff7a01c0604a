/*
 * Turns a text into placed glyphs in two steps. ShapeText cuts the text into styled pieces, picks
 * a face for each run of signs and records clusters in reading order, with widths at the unscaled
 * size. Arrange breaks those clusters into lines, drops lines that lack room, puts each line into
 * visual order and places its glyphs. It leaves the shaped text unchanged, so one text can be
 * arranged again with another scale or width. Clusters and placed glyphs point to their faces,
 * which must outlive them.
 */
#include "engine/ui/text/TextLayout.h"

#include <algorithm>
#include <cctype>
#include <numeric>
#include <string>

#include "engine/text/Utf8.h"
#include "engine/ui/text/Font.h"

namespace engine::ui {

namespace {

constexpr float RaisedSize = 0.7f;
constexpr float RaisedBy = 0.35f;                        // of the full font size
constexpr float UnderlineAt = -0.12f, StrikeAt = 0.28f;  // of the font size, above the baseline
constexpr float Tolerance = 0.999f;  // widths were cut to whole units: a line may be wider by less than one

bool IsSpace(char32_t character) {
    return character == U' ' || character == U'\t' || character == U'\u3000';
}

// Combining marks, joiners and variation selectors belong to the sign before them, and to its font.
bool IsMark(char32_t character) {
    return (character >= 0x300 && character < 0x370) || character == 0x200D || character == 0x200C ||
           (character >= 0xFE00 && character < 0xFE10) || (character >= 0x20D0 && character < 0x2100) ||
           character == 0xE31 || (character >= 0xE34 && character <= 0xE3A) ||
           (character >= 0xE47 && character <= 0xE4E);
}

// Chinese and Japanese, which are written without spaces.
bool IsWide(char32_t character) {
    return (character >= 0x3001 && character < 0x3130) || (character >= 0x31F0 && character < 0xA4D0) ||
           (character >= 0xF900 && character < 0xFB00) || (character >= 0xFF00 && character < 0xFFA0) ||
           (character >= 0x20000 && character < 0x32000);
}

bool IsPunctuation(char32_t character) {
    // std::ispunct is defined only for the values of an unsigned char and EOF, so larger signs
    // must be turned away first.
    return character < 0x80 && std::ispunct(static_cast<int>(character));
}

bool MayNotBeginLine(char32_t character) {
    return std::u32string_view(U"、。，．：；？！）」』】〕〉》…ー～,.!?:;)]}%").find(character) !=
           std::u32string_view::npos;
}
bool MayNotEndLine(char32_t character) {
    return std::u32string_view(U"（「『【〔〈《([{").find(character) != std::u32string_view::npos;
}

// A break after spaces comes only before the next sign that is no space, so the spaces stay at the
// end of the line, where they are trimmed. Elsewhere one side must be Chinese or Japanese: 日本、 may
// break after 日 but not before 、. The 0 of an empty space allows no break, except behind a real
// space.
bool MayBreakBetween(char32_t before, char32_t after) {
    if (IsSpace(before))
        return !IsSpace(after);
    return (IsWide(before) || IsWide(after)) && before != 0 && after != 0 && !IsSpace(after) &&
           !MayNotBeginLine(after) && !MayNotEndLine(before);
}

// Hebrew, Arabic and their relatives.
bool IsFromTheRight(char32_t character) {
    return (character >= 0x590 && character < 0x900) || (character >= 0xFB1D && character < 0xFE00) ||
           (character >= 0xFE70 && character < 0xFEFF) || (character >= 0x10800 && character < 0x11000) ||
           (character >= 0x1E800 && character < 0x1F000);
}

// Numbers run from the left among them, too.
bool IsDigit(char32_t character) {
    return (character >= U'0' && character <= U'9') || (character >= 0x660 && character < 0x66A) ||
           (character >= 0x6F0 && character < 0x6FA);
}

// Lines are measured by the full Style.Size instead, so raised signs do not make a line lower.
float SizeOf(const TextStyle& style) {
    return style.IsRaised ? style.Size * RaisedSize : style.Size;
}

// Appends the glyphs of one run, which must not be empty, and gathers neighbours with the same
// Character, an index into the run, into one cluster. If the glyphs come from right to left, say
// for signs 2, 1, 0, the new clusters are turned round to 0, 1, 2, while FirstGlyph still points
// to the unmoved glyphs.
void ShapeRun(std::u32string_view run, const FontFace& face, std::size_t piece, float size, ShapedText& text) {
    const std::size_t first = text.Glyphs.size();
    const auto firstCluster = static_cast<std::ptrdiff_t>(text.Clusters.size());
    face.Shape(run, text.Glyphs);
    for (std::size_t i = first; i < text.Glyphs.size(); ++i) {
        const ShapedGlyph& glyph = text.Glyphs[i];
        const bool isNew = i == first || glyph.Character != text.Glyphs[i - 1].Character;
        if (isNew)
            text.Clusters.push_back({.Face = &face,
                                     .FirstGlyph = i,
                                     .Piece = piece,
                                     .Character = run[std::min(glyph.Character, run.size() - 1)]});
        Cluster& cluster = text.Clusters.back();
        ++cluster.GlyphCount;
        cluster.Width += glyph.Advance * size;
    }
    // Clusters stand as they are read, until their line is known.
    if (text.Glyphs.size() > first && text.Glyphs[first].Character > text.Glyphs.back().Character)
        std::reverse(text.Clusters.begin() + firstCluster, text.Clusters.end());
}

// How far one font reaches from the start of a line: over whole words, if it has all their signs.
std::size_t RunLength(std::u32string_view line, Font& font, bool isBold, const FontFace*& face) {
    // For a line that is not empty the result is at least 1, which keeps the loop in ShapeText
    // moving. With one face for "ab" and another for "日本", the line "ab 日本" gives 3 first: the
    // space goes with the word before it.
    face = nullptr;
    std::size_t end = 0;
    while (end < line.size()) {
        std::size_t wordEnd = end;
        while (wordEnd < line.size() && !IsSpace(line[wordEnd]))
            ++wordEnd;
        const std::u32string_view word = line.substr(end, wordEnd - end);
        const FontFace* wordFace = word.empty() ? face : font.FaceForAll(word, isBold);
        if (!wordFace && !word.empty()) {  // sign by sign, marks with theirs
            if (end > 0)
                break;
            face = &font.FaceFor(word[0], isBold);
            // The word starts the line here, so `end` counts in both. A mark is taken without
            // asking for its face, as it must stay in the run of its sign.
            for (end = 1; end < word.size() && (IsMark(word[end]) || &font.FaceFor(word[end], isBold) == face);)
                ++end;
            return end;
        }
        if (face && wordFace != face)
            break;
        face = wordFace;
        end = std::min(wordEnd + 1, line.size());  // with the space behind it
    }
    if (!face)  // nothing but spaces
        face = &font.FirstFace(isBold);
    return end;
}
}

ShapedText ShapeText(Font& font, std::string_view text, float fontSize, bool hasMarkup, bool isBold, bool isItalic) {
    ShapedText shaped{.FontSize = fontSize, .Baseline = font.FirstFace(isBold).Baseline()};
    if (hasMarkup) {
        shaped.Pieces = ParseMarkup(text, fontSize);
    } else if (!text.empty()) {
        TextPiece& piece = shaped.Pieces.emplace_back(TextPiece{.Text = {}, .Style = {.Size = fontSize}});
        while (!text.empty())
            piece.Text += TakeCharacter(text);
    }
    for (TextPiece& piece : shaped.Pieces) {
        piece.Style.IsBold |= isBold;
        piece.Style.IsItalic |= isItalic;
    }
    for (std::size_t i = 0; i < shaped.Pieces.size(); ++i) {
        const TextPiece& piece = shaped.Pieces[i];
        // A piece without text gets a cluster too, even with no width, so that its font size
        // counts for the line.
        if (piece.Space > 0 || piece.Text.empty()) {
            shaped.Clusters.push_back({.Width = piece.Space, .Piece = i});
            continue;
        }
        const float size = SizeOf(piece.Style);
        const std::u32string_view whole = piece.Text;
        std::size_t begin = 0;
        while (begin < whole.size()) {
            if (whole[begin] == U'\n' || whole[begin] == U'\r') {
                if (whole[begin] == U'\n')
                    shaped.Clusters.push_back({.Piece = i, .Character = U'\n'});
                ++begin;
                continue;
            }
            const std::u32string_view rest = whole.substr(begin);
            const std::u32string_view line = rest.substr(0, rest.find_first_of(U"\n\r"));
            const FontFace* face = nullptr;
            const std::size_t length = RunLength(line, font, piece.Style.IsBold, face);
            ShapeRun(line.substr(0, length), *face, i, size, shaped);
            begin += length;
        }
    }
    return shaped;
}

namespace {

// A range of clusters, from Begin up to but without End. Spaces trimmed behind End belong to no
// line and are not drawn.
struct Line {
    std::size_t Begin = 0;
    std::size_t End = 0;  // behind its last visible cluster
    float Width = 0;
    float Size = 0;    // the largest font size in it
    float Height = 0;  // the first line is as high as its letters; each further one adds the pitch
};

// On a single line, line breaks are small gaps.
float WidthOf(const Cluster& cluster, const ShapedText& text, const Arrangement& how) {
    if (cluster.Character == U'\n')
        return how.IsMultiLine ? 0 : text.FontSize * how.Scale / 4;
    // Each cluster carries the spacing behind it; BreakLines takes off the last one in a line.
    return cluster.Width * how.Scale + how.Spacing.x;
}

std::vector<Line> BreakLines(const ShapedText& text, const Arrangement& how, bool& hasCutWord) {
    const auto widthOf = [&](const Cluster& cluster) { return WidthOf(cluster, text, how); };
    // 0 switches wrapping off. A single line is never wrapped, though Arrange still compares its
    // width with MaxWidth.
    const float limit = how.IsMultiLine && how.MaxWidth > 0 ? how.MaxWidth + Tolerance : 0;
    std::vector<Line> lines;
    // Trims the spaces at the end, then measures. Three clusters of 10 with a spacing of 2 give 36
    // - 2 = 34. The size is taken up to `end`, so trimmed spaces count for it.
    const auto add = [&](std::size_t begin, std::size_t end) {
        Line line{.Begin = begin, .End = end};
        while (line.End > begin && IsSpace(text.Clusters[line.End - 1].Character))
            --line.End;
        for (std::size_t i = begin; i < line.End; ++i)
            line.Width += widthOf(text.Clusters[i]);
        line.Width = std::max(0.0f, line.Width - (line.End > begin ? how.Spacing.x : 0));
        for (std::size_t i = begin; i < end; ++i)
            line.Size = std::max(line.Size, text.Pieces[text.Clusters[i].Piece].Style.Size * how.Scale);
        // An empty line, as between two line breaks, has no cluster to give it a size.
        if (line.Size == 0)
            line.Size = text.FontSize * how.Scale;
        line.Height = lines.empty() ? line.Size : line.Size * LinePitch + how.Spacing.y;
        lines.push_back(line);
    };

    std::size_t begin = 0;
    std::size_t lastBreak = 0;
    float width = 0;
    for (std::size_t i = 0; i < text.Clusters.size(); ++i) {
        const Cluster& cluster = text.Clusters[i];
        if (cluster.Character == U'\n' && how.IsMultiLine) {
            add(begin, i);
            begin = lastBreak = i + 1;
            width = 0;
            continue;
        }
        if (i > begin && MayBreakBetween(text.Clusters[i - 1].Character, cluster.Character))
            lastBreak = i;
        width += widthOf(cluster);
        // Spaces may stick out, since they will be trimmed, and the first cluster of a line stays
        // whatever its width, so each cut moves on by at least one cluster. The spacing behind the
        // last sign does not count.
        if (limit > 0 && i > begin && !IsSpace(cluster.Character) && width - how.Spacing.x > limit) {
            hasCutWord |= lastBreak <= begin;
            // Without a break since `begin`, the word is cut before this cluster. Otherwise the
            // signs since the break move down and are measured again: with "ab cd", signs 10 wide
            // and MaxWidth 45, d brings 50, so the line ends before c and the next one starts with
            // a width of 20.
            const std::size_t at = lastBreak > begin ? lastBreak : i;
            add(begin, at);
            begin = lastBreak = at;
            width = 0;
            for (std::size_t j = at; j <= i; ++j)
                width += widthOf(text.Clusters[j]);
        }
    }
    // A text that ends in a line break gets an empty last line; a text without clusters gets no
    // line.
    if (begin < text.Clusters.size() ||
        (!text.Clusters.empty() && text.Clusters.back().Character == U'\n' && how.IsMultiLine))
        add(begin, text.Clusters.size());
    return lines;
}

// Lines without room go, but for the first one.
void KeepWhatFits(std::vector<Line>& lines, const Arrangement& how, TextLayout& layout) {
    for (std::size_t i = 0; i < lines.size(); ++i) {
        // Heights add up until one line exceeds the limit, so Size covers only the lines that
        // stay. A first line that is too high is kept, with Fits false.
        if (how.MaxHeight > 0 && layout.Size.y + lines[i].Height > how.MaxHeight + Tolerance) {
            layout.Fits = false;
            if (i > 0)
                return lines.resize(i);
        }
        layout.Size.y += lines[i].Height;
        layout.Size.x = std::max(layout.Size.x, lines[i].Width);
    }
}

// `corner` is the lower left one of its room in the line.
void Place(const Cluster& cluster, const ShapedText& text, const Arrangement& how, Vec2 corner, float lineSize,
           TextLayout& layout) {
    const TextStyle& style = text.Pieces[cluster.Piece].Style;
    const float size = SizeOf(style) * how.Scale;
    if (cluster.Character == U'\n')
        return;
    if (!cluster.Face) {
        if (cluster.Width > 0)
            layout.Glyphs.push_back({.Pen = {corner.x, corner.y + (lineSize - size) / 2},
                                     .Size = size,
                                     .Piece = cluster.Piece,
                                     .Space = cluster.Width * how.Scale});
        return;
    }
    const float raised = style.IsRaised ? style.Size * how.Scale * RaisedBy : 0;
    // The height comes from the line's size, not the sign's, so small and large signs share one
    // baseline.
    const float baseline = corner.y + lineSize * (1 - text.Baseline) + raised;
    float pen = corner.x;
    for (std::size_t i = cluster.FirstGlyph; i < cluster.FirstGlyph + cluster.GlyphCount; ++i) {
        const ShapedGlyph& glyph = text.Glyphs[i];
        if (!IsSpace(cluster.Character))
            layout.Glyphs.push_back({.Face = cluster.Face,
                                     .Id = glyph.Id,
                                     .Pen = Vec2(pen, baseline) + glyph.Offset * size,
                                     .Size = size,
                                     .Piece = cluster.Piece});
        pen += glyph.Advance * size;
    }
    // Spaces are underlined as well, and each stroke includes the spacing, so the strokes of
    // neighbours meet without a gap.
    for (const auto& [isDrawn, above] :
         {std::pair{style.IsUnderlined, UnderlineAt}, std::pair{style.IsStruckOut, StrikeAt}})
        if (isDrawn)
            layout.Glyphs.push_back({.Pen = {corner.x, baseline + above * size},
                                     .Size = size,
                                     .Piece = cluster.Piece,
                                     .Stroke = WidthOf(cluster, text, how)});
}
}

namespace {
// The clusters of a line from left to right. What lies between two words from the right belongs to them.
std::vector<std::size_t> VisualOrder(const ShapedText& text, const Line& line) {
    std::vector<std::size_t> order(line.End - line.Begin);
    std::iota(order.begin(), order.end(), line.Begin);
    const auto signOf = [&](std::size_t place) { return text.Clusters[order[place]].Character; };
    const auto reverse = [&](std::size_t begin, std::size_t end) {
        std::reverse(order.begin() + static_cast<std::ptrdiff_t>(begin),
                     order.begin() + static_cast<std::ptrdiff_t>(end));
    };
    for (std::size_t begin = 0; begin < order.size(); ++begin) {
        if (!IsFromTheRight(signOf(begin)))
            continue;
        // `end` moves only behind a sign from the right, so spaces, digits and punctuation count
        // when such a sign follows them, and a Latin letter ends the search. With capitals from
        // the right, "a BC 12 D e" becomes "a D 21 CB e" and then, with the digits turned back, "a
        // D 12 CB e".
        std::size_t end = begin + 1;
        for (std::size_t next = end; next < order.size(); ++next) {
            const char32_t sign = signOf(next);
            if (IsFromTheRight(sign))
                end = next + 1;
            else if (!IsSpace(sign) && !IsDigit(sign) && !IsPunctuation(sign))
                break;
        }
        reverse(begin, end);
        for (std::size_t digits = begin; digits < end; ++digits) {
            std::size_t last = digits;
            while (last < end && IsDigit(signOf(last)))
                ++last;
            if (last > digits + 1)
                reverse(digits, last);
            // Goes on behind the number, or it would be turned again from its second digit.
            digits = std::max(digits, last);
        }
        // The sign at `end` was seen not to come from the right, so the loop may step over it.
        begin = end;
    }
    return order;
}
}

TextLayout Arrange(const ShapedText& text, const Arrangement& how) {
    TextLayout layout;
    std::vector<Line> lines = BreakLines(text, how, layout.HasCutWord);
    KeepWhatFits(lines, how, layout);
    if (how.MaxWidth > 0 && layout.Size.x > how.MaxWidth + Tolerance)
        layout.Fits = false;

    float bottom = 0;
    for (const Line& line : lines) {
        bottom -= line.Height;
        // Lines are aligned within the widest one left, not within MaxWidth: a line of 60 in 100
        // starts at 20 for the middle.
        float x = (layout.Size.x - line.Width) * how.Alignment;
        for (const std::size_t i : VisualOrder(text, line)) {
            const Cluster& cluster = text.Clusters[i];
            Place(cluster, text, how, {x, bottom}, line.Size, layout);
            x += WidthOf(cluster, text, how);
        }
    }
    return layout;
}
}
