/*
 * Turns a text into quads in steps that keep their results: ProcessedText makes the final string,
 * LaidOut shapes it with the font and arranges it in the label's size, and OnFill writes the
 * glyphs as geometry. Setters drop the results from the first step that they affect, TextChanged
 * the string and all after it, LayoutChanged only shape and layout, and then mark the widget for a
 * new fill. The shape also depends on the font's change counter, which LaidOut compares before it
 * uses a kept one. Labels that resize take on the size of their text in SettleSize.
 */
#include "engine/ui/Label.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/text/Utf8.h"
#include "engine/ui/ActiveList.h"
#include "engine/ui/UiTypes.h"
#include "engine/ui/text/Font.h"

namespace engine::ui {

REFLECT_ENUM(Overflow, Shrink, Clamp, ResizeFreely, ResizeHeight)
REFLECT_ENUM(TextAlignment, Automatic, Left, Center, Right)
REFLECT_ENUM(TextEffect, None, Shadow, Outline)
REFLECT_ENUM(FontStyle, Normal, Bold, Italic, BoldItalic)
REFLECT_ENUM(LetterCase, AsWritten, Upper, Lower)
REFLECT_COMPONENT(Label, Widget,
                  FIELDS((_text, "Text"), (_font, "Font"), (_fontSize, "FontSize"), (_minFontSize, "MinFontSize"),
                         (_style, "Style"), (_overflow, "Overflow"), (_wrapWidth, "WrapWidth"),
                         (_multiLine, "MultiLine"), (_alignment, "Alignment"), (_spacing, "Spacing"),
                         (_effect, "Effect"), (_effectColor, "EffectColor"), (_effectDistance, "EffectDistance"),
                         (_markup, "Markup"), (_letterCase, "LetterCase"), (_localize, "Localize")),
                  CALLS(Process))

std::string (*Label::Localizer)(const std::string&) = nullptr;
std::string (*Label::PreProcess)(Label&, const std::string&) = nullptr;

Label::Label() = default;
Label::~Label() = default;

namespace {

// Handles Latin, Greek and Cyrillic letters by the distance between the two cases; any other sign
// comes back as it is.
char32_t WithCase(char32_t c, LetterCase letterCase) {
    const bool isUpper = letterCase == LetterCase::Upper;
    // The range given is that of the small letters, and the capitals lie lower by the distance.
    // For U'a' to U'z' and 32, 0x61 becomes 0x41 for Upper, and the range 0x41 to 0x5A goes up for
    // Lower.
    const auto shifted = [&](char32_t lowFirst, char32_t lowLast, char32_t distance) {
        if (isUpper)
            return c >= lowFirst && c <= lowLast ? c - distance : c;
        return c >= lowFirst - distance && c <= lowLast - distance ? c + distance : c;
    };
    if (c < 0x80)
        return shifted(U'a', U'z', 32);
    // The signs for division and multiplication lie among the letters, 32 apart, and would turn
    // into each other.
    if (c < 0x100)
        return c == 0xF7 || c == 0xD7 ? c : shifted(0xE0, 0xFE, 32);
    // Here the capital is even and its small letter follows: 0x101 becomes 0x100 and back. From
    // 0x139 to 0x148 the capitals are odd, so the ranges leave these out.
    if (c < 0x138 || (c >= 0x14A && c < 0x178))  // pairs, the capital first
        return isUpper ? c & ~char32_t(1) : c | 1;
    // The final sigma has no capital of its own 32 places lower, so it stays.
    if (c >= 0x391 && c <= 0x3C9)
        return c == 0x3C2 ? c : shifted(0x3B1, 0x3C9, 32);
    // Two blocks of capitals with different distances: 0x451 goes to 0x401 by 80, 0x430 to 0x410
    // by 32.
    if (c >= 0x400 && c <= 0x45F)
        return c >= 0x450 || c < 0x410 ? shifted(0x450, 0x45F, 80) : shifted(0x430, 0x44F, 32);
    return c;
}

// Markup keeps its letters.
std::string ChangeCase(std::string_view text, LetterCase letterCase, bool hasMarkup) {
    std::string changed;
    while (!text.empty()) {
        // A length of 0 means that no markup begins here, so one character is taken and changed;
        // otherwise the whole tag is copied untouched.
        const std::size_t length = hasMarkup ? MarkupLength(text) : 0;
        changed += text.substr(0, length);
        text.remove_prefix(length);
        if (length == 0)
            AppendUtf8(changed, WithCase(TakeCharacter(text), letterCase));
    }
    return changed;
}
}

void Label::TextChanged() {
    _processed.reset();
    LayoutChanged();
}

void Label::LayoutChanged() {
    _shaped.reset();
    _layout.reset();
    MarkChanged();
}

void Label::SetText(std::string_view text) {
    if (text == _text)
        return;
    _text = text;
    TextChanged();
}

// Runs the steps at once instead of waiting for the next fill.
void Label::Process() {
    TextChanged();
    ProcessedText();
}

// The reference holds until the text changes again, since TextChanged destroys the string.
const std::string& Label::ProcessedText() {
    if (_processed)
        return *_processed;
    std::string text = _localize && !_text.empty() && Localizer ? Localizer(_text) : _text;
    if (_markup && PreProcess)
        text = PreProcess(*this, text);
    text = OnPreProcessText(text);
    if (_letterCase != engine::ui::LetterCase::AsWritten)
        text = ChangeCase(text, _letterCase, _markup);
    _shaped.reset();
    _layout.reset();
    return _processed.emplace(std::move(text));
}

// Reaches active labels only; the others ask again in OnEnable.
void Label::LanguageChanged() {
    for (Label* label : ActiveList<Label>::All())
        if (label->_localize)
            label->TextChanged();
}

// Looked up on first use, so that a label can be made before the font is there; while none is
// found, each call asks again.
const std::shared_ptr<engine::ui::Font>& Label::Font() const {
    if (!_font)
        _font = engine::ui::Font::Find("main");
    return _font;
}

void Label::SetFont(std::shared_ptr<engine::ui::Font> font) {
    _font = std::move(font);
    LayoutChanged();
}
void Label::SetFontSize(int size) {
    // The exchange stores the new value and returns the old one, so that setting the same value
    // again costs no new layout.
    if (size != std::exchange(_fontSize, size))
        TextChanged();  // tags may depend on it
}
void Label::SetMinFontSize(int size) {
    _minFontSize = size;
    LayoutChanged();
}
void Label::SetStyle(FontStyle style) {
    if (style != std::exchange(_style, style))
        LayoutChanged();
}
void Label::SetOverflow(engine::ui::Overflow overflow) {
    if (overflow != std::exchange(_overflow, overflow))
        LayoutChanged();
}
void Label::SetWrapWidth(int width) {
    if (width != std::exchange(_wrapWidth, width))
        LayoutChanged();
}
void Label::SetMultiLine(bool isMultiLine) {
    if (isMultiLine != std::exchange(_multiLine, isMultiLine))
        LayoutChanged();
}
void Label::SetAlignment(TextAlignment alignment) {
    if (alignment != std::exchange(_alignment, alignment))
        LayoutChanged();
}
// Shape and layout stay, because an effect only adds quads and moves no glyph.
void Label::SetEffect(TextEffect effect) {
    _effect = effect;
    MarkChanged();
}
void Label::SetEffect(TextEffect effect, const engine::Color& color, Vec2 distance) {
    _effectColor = color;
    _effectDistance = distance;
    SetEffect(effect);
}
void Label::SetMarkup(bool hasMarkup) {
    if (hasMarkup != std::exchange(_markup, hasMarkup))
        TextChanged();
}
void Label::SetLetterCase(engine::ui::LetterCase letterCase) {
    if (letterCase != std::exchange(_letterCase, letterCase))
        TextChanged();
}
void Label::SetLocalize(bool isLocalized) {
    if (isLocalized != std::exchange(_localize, isLocalized))
        TextChanged();
}

// The share of the free width that lies left of the text: 0 for left, 0.5 for center, 1 for right.
// It serves both the lines within the text and the text within the label.
float Label::AlignmentShare() const {
    if (_alignment == TextAlignment::Automatic)
        return PivotOffset().x;
    return _alignment == TextAlignment::Left ? 0 : _alignment == TextAlignment::Center ? 0.5f : 1;
}

Vec2 Label::PrintedSize() {
    return LaidOut().Size;
}

namespace {
// A single line that is too long ends in dots.
void CutLine(TextLayout& line, float width, Font& font, float fontSize) {
    // Half the size stands in for a glyph's width; spaces for widgets have an exact one. With
    // limit 100 and size 20, a glyph at 90 still fits and one at 91 does not.
    const auto firstBeyond = [&line](float limit) {
        return std::ranges::find_if(line.Glyphs, [limit](const PlacedGlyph& glyph) {
            return glyph.Pen.x + (glyph.Space > 0 ? glyph.Space : glyph.Size / 2) > limit;
        });
    };
    if (firstBeyond(width) == line.Glyphs.end())
        return;
    const TextLayout dots = Arrange(ShapeText(font, "...", fontSize, false), {});
    // Some glyph lies beyond the full width, hence also beyond this smaller limit, so cut can be
    // read. This must happen before the erase, which invalidates it.
    const auto cut = firstBeyond(width - dots.Size.x);
    const float end = cut->Pen.x;
    const std::size_t piece = cut->Piece;
    line.Glyphs.erase(cut, line.Glyphs.end());
    for (PlacedGlyph dot : dots.Glyphs) {
        dot.Pen.x += end;
        // The dots were shaped on their own, and their piece numbers would point into another
        // text. With the cut glyph's piece AddGlyphs finds the style that was there.
        dot.Piece = piece;
        if (dot.Pen.x < width)
            line.Glyphs.push_back(dot);
    }
}
}

const TextLayout& Label::LaidOut() {
    const std::string& text = ProcessedText();
    // Dropping the shape is enough: without it the kept layout is not used either.
    if (_fontChanges != engine::ui::Font::Changes())
        _shaped.reset();
    // The size of such a label follows from the layout, so a different size does not make the
    // layout outdated.
    const bool hasOwnSize = _overflow == engine::ui::Overflow::ResizeFreely;
    if (_shaped && _layout && (hasOwnSize || _laidOutFor == LocalSize()))
        return *_layout;
    if (!_shaped) {
        _fontChanges = engine::ui::Font::Changes();
        const bool isBold = _style == FontStyle::Bold || _style == FontStyle::BoldItalic;
        const bool isItalic = _style == FontStyle::Italic || _style == FontStyle::BoldItalic;
        _shaped = ShapeText(*Font(), text, static_cast<float>(_fontSize), _markup, isBold, isItalic);
    }

    Arrangement how{.IsMultiLine = _multiLine, .Spacing = _spacing, .Alignment = AlignmentShare()};
    const Vec2 size = LocalSize();
    switch (_overflow) {
        case engine::ui::Overflow::ResizeFreely:
            how.MaxWidth = static_cast<float>(_wrapWidth);
            _layout = Arrange(*_shaped, how);
            break;
        case engine::ui::Overflow::ResizeHeight:
            how.MaxWidth = size.x;
            _layout = Arrange(*_shaped, how);
            break;
        case engine::ui::Overflow::Clamp:
            how.MaxWidth = size.x;
            how.MaxHeight = size.y;
            _layout = Arrange(*_shaped, how);
            if (!_multiLine)
                CutLine(*_layout, size.x, *Font(), static_cast<float>(_fontSize));
            break;
        case engine::ui::Overflow::Shrink: {
            how.MaxWidth = size.x;
            how.MaxHeight = size.y;
            // The text is shaped once at the full size and only scaled here: 11 of 22 gives 0.5. A
            // word that had to be broken counts as not fitting, so the font shrinks further first.
            const auto arrange = [&](int fontSize) {
                how.Scale = static_cast<float>(fontSize) / static_cast<float>(std::max(_fontSize, 1));
                _layout = Arrange(*_shaped, how);
                return _layout->Fits && !_layout->HasCutWord;
            };
            // A minimum above the font size must not enlarge the text.
            int smallest = std::min(_minFontSize, _fontSize);
            if (arrange(_fontSize))
                break;
            int fits = smallest;
            // Halves the range between a size taken as fitting and one known to be too large. From
            // 10 and 22 it tries 16; if that fits 19, if that does not 17, then 18. The smallest
            // size is never tested here: it is used even if the text does not fit.
            for (int tooLarge = _fontSize; fits + 1 < tooLarge;) {
                const int middle = (fits + tooLarge) / 2;
                (arrange(middle) ? fits : tooLarge) = middle;
            }
            // The layout left over is that of the last trial, which may have been too large.
            arrange(fits);
            break;
        }
    }
    _laidOutFor = size;
    return *_layout;
}

// Only resizing is held back; anchors can still move the label.
void Label::Fit(const Fitting& fitting) {
    Fitting wanted = fitting;
    wanted.ResizesX &= _overflow != engine::ui::Overflow::ResizeFreely;
    wanted.ResizesY &=
        _overflow != engine::ui::Overflow::ResizeFreely && _overflow != engine::ui::Overflow::ResizeHeight;
    Widget::Fit(wanted);
}

void Label::SettleSize() {
    if (_overflow != engine::ui::Overflow::ResizeFreely && _overflow != engine::ui::Overflow::ResizeHeight)
        return;
    const Vec2 before = LocalSize();
    const Vec2 printed = LaidOut().Size;
    // The tolerance keeps rounding errors from adding a unit: 40.0005 gives 40, but 40.2 gives 41.
    const auto whole = [](float length) { return static_cast<int>(std::ceil(length - 0.001f)); };
    SetDimensions(_overflow == engine::ui::Overflow::ResizeFreely ? whole(printed.x) : Width(), whole(printed.y));
    // The new size comes from this very layout, so it is noted as the layout's own and the text is
    // not arranged again.
    _laidOutFor = LocalSize();
    if (before != LocalSize())
        UpdateAnchors();
}

std::shared_ptr<engine::Material> Label::Material() const {
    return Font()->Material();
}

void Label::AddGlyphs(const TextLayout& layout, bool isEffect, Verts& verts, Uvs& uvs, Colors& colors) const {
    engine::ui::Font& font = *Font();
    const float pixels = engine::ui::Font::PixelsPerUnit();
    const Rect rect = LocalRect();
    // The upper left corner of the text. With height 100, text 40 high and a pivot at half height,
    // it begins 30 below the top.
    const Vec2 corner{rect.X + (rect.Width - layout.Size.x) * AlignmentShare(),
                      rect.Top() - (rect.Height - layout.Size.y) * (1 - PivotOffset().y)};
    const float alpha = _refillAlpha.value_or(DrawnAlpha());
    const engine::Color& tint = Color();
    const bool isOutline = isEffect && _effect == TextEffect::Outline;
    const Vec2 shift = isEffect && _effect == TextEffect::Shadow ? Vec2(1, -1) * _effectDistance : Vec2(0);

    for (const PlacedGlyph& glyph : layout.Glyphs) {
        const TextStyle& style = _shaped->Pieces[glyph.Piece].Style;
        engine::Color color = style.Color.value_or(engine::Color{});
        // The tint's alpha is left out here; the label's opacity comes in through alpha below.
        if (!style.IsUntinted)
            color = {color.R * tint.R, color.G * tint.G, color.B * tint.B, color.A};
        color.A *= alpha;
        if (isEffect)
            color = {_effectColor.R, _effectColor.G, _effectColor.B, _effectColor.A * color.A};

        const Vec2 pen = corner + glyph.Pen + shift;
        if (glyph.Space > 0) {
            // Widgets are placed over the quad whose four texture coordinates are equal; the effect's must not be it.
            if (isEffect)
                color.A = 0;
            const Rect solid = font.SolidArea();
            AddQuad(verts, uvs, colors, {pen.x, pen.y, glyph.Space, glyph.Size},
                    isEffect ? solid : Rect{solid.X, solid.Y, 0, 0}, color);
            continue;
        }
        if (!glyph.Face) {
            // A line is 7 percent of the font size thick, in whole pixels and at least one: size
            // 30 at 2 pixels per unit gives 4.2, thus 4 pixels or 2 units.
            const float thickness = std::max(1.0f, std::round(glyph.Size * pixels * 0.07f)) / pixels;
            AddQuad(verts, uvs, colors, {pen.x, pen.y, glyph.Stroke, thickness}, font.SolidArea(), color);
            continue;
        }
        const float size = glyph.Size * pixels;
        // Asks for the glyph without its outline in both passes, so that both skip the same ones.
        // PictureBegin relies on effect and text having equally many quads.
        if (font.GlyphOf(*glyph.Face, glyph.Id, size, 0).Picture.Width <= 0)
            continue;
        const auto& drawn = font.GlyphOf(*glyph.Face, glyph.Id, size, isOutline ? _effectDistance.x * pixels : 0);
        // Whole pixels keep the glyphs sharp: 10.3 at 2 pixels per unit becomes 21 pixels, thus
        // 10.5.
        const float x = std::round(pen.x * pixels);
        const float y = std::round(pen.y * pixels);
        const Rect place{(x + drawn.Place.X) / pixels, (y + drawn.Place.Y) / pixels, drawn.Place.Width / pixels,
                         drawn.Place.Height / pixels};
        AddQuad(verts, uvs, colors, place, drawn.Picture, color);
        if (style.IsItalic) {
            constexpr float Slant = 0.2f;
            // Shears the quad just added around the height of the pen: a corner 10 above it moves
            // 2 to the right, one below it to the left.
            for (std::size_t i = verts.size() - 4; i < verts.size(); ++i)
                verts[i].x += (verts[i].y - pen.y) * Slant;
        }
    }
}

void Label::OnFill(Verts& verts, Uvs& uvs, Colors& colors) {
    // A new glyph may need a larger picture of the font, in which the first ones lie elsewhere.
    for (int attempt = 0; attempt < 3; ++attempt) {
        // Compared after the glyphs are written. If it differs, the texture coordinates taken
        // before may be outdated and the label is written anew.
        const int before = engine::ui::Font::Changes();
        verts.clear();
        uvs.clear();
        colors.clear();
        const TextLayout& layout = LaidOut();
        if (_effect != TextEffect::None)
            AddGlyphs(layout, true, verts, uvs, colors);
        AddGlyphs(layout, false, verts, uvs, colors);
        if (engine::ui::Font::Changes() == before)
            return;
    }
}

// The alpha holds for this one fill. OnFill is called directly, since Fill would call
// OnProcessedText again, from where this may have been called.
void Label::Refill(float finalAlpha) {
    _refillAlpha = finalAlpha;
    Geo.Clear();
    OnFill(Geo.Verts, Geo.Uvs, Geo.Colors);
    _refillAlpha.reset();
}

void Label::Fill() {
    Widget::Fill();
    OnProcessedText();
}

// The effect is written first and has as many quads as the text, so the text begins at the half.
// That is why AddGlyphs makes the effect's quad for a space transparent instead of leaving it out.
std::size_t Label::PictureBegin(const Verts& verts) const {
    return _effect == TextEffect::None ? 0 : verts.size() / 2;
}

// Any child counts, as it may be placed over a space in the text. The panel fills such labels
// before the others.
bool Label::PlacesOthers() const {
    return !Object().Children().empty();
}

void Label::OnEnable() {
    Widget::OnEnable();
    ActiveList<Label>::Enter(*this);
    // The language may have changed while the label was not in the list that LanguageChanged goes
    // through.
    if (_localize)
        TextChanged();
}

void Label::OnDisable() {
    ActiveList<Label>::Leave(*this);
    Widget::OnDisable();
}
}
