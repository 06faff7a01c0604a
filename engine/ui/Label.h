#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/ui/Widget.h"
#include "engine/ui/text/TextLayout.h"

namespace engine::ui {

class Font;

enum class Overflow {
    Shrink,        // the font gets smaller, down to MinFontSize, until the text fits
    Clamp,         // what does not fit is left out
    ResizeFreely,  // the label takes on the size of the text; it wraps at WrapWidth
    ResizeHeight,  // the label gets as high as the text in its width
};
REFLECTED_ENUM(Overflow)

enum class TextAlignment { Automatic, Left, Center, Right };  // automatic follows the pivot
REFLECTED_ENUM(TextAlignment)

enum class TextEffect { None, Shadow, Outline };
REFLECTED_ENUM(TextEffect)

enum class FontStyle { Normal, Bold, Italic, BoldItalic };
REFLECTED_ENUM(FontStyle)

enum class LetterCase { AsWritten, Upper, Lower };
REFLECTED_ENUM(LetterCase)

// Shows a text, with the markup of text/Markup.h.
//
// When the text changes it passes, in this order: Localizer (if Localize), PreProcess (if Markup), OnPreProcessText,
// LetterCase. The result is kept until the next change.
class Label : public Widget {
public:
    Label();
    ~Label() override;

    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);
    const std::string& ProcessedText();
    Vec2 PrintedSize();  // of the text as it stands, before any widget is drawn
    void Process();      // takes the text through all steps again

    const std::shared_ptr<engine::ui::Font>& Font() const;
    void SetFont(std::shared_ptr<engine::ui::Font> font);
    int FontSize() const { return _fontSize; }
    void SetFontSize(int size);
    int MinFontSize() const { return _minFontSize; }
    void SetMinFontSize(int size);
    FontStyle Style() const { return _style; }
    void SetStyle(FontStyle style);

    engine::ui::Overflow Overflow() const { return _overflow; }
    void SetOverflow(engine::ui::Overflow overflow);
    int WrapWidth() const { return _wrapWidth; }  // of labels that resize freely; 0 does not wrap
    void SetWrapWidth(int width);
    bool MultiLine() const { return _multiLine; }
    void SetMultiLine(bool isMultiLine);
    TextAlignment Alignment() const { return _alignment; }
    void SetAlignment(TextAlignment alignment);

    TextEffect Effect() const { return _effect; }
    const engine::Color& EffectColor() const { return _effectColor; }
    Vec2 EffectDistance() const { return _effectDistance; }
    void SetEffect(TextEffect effect);
    void SetEffect(TextEffect effect, const engine::Color& color, Vec2 distance);

    bool Markup() const { return _markup; }
    void SetMarkup(bool hasMarkup);
    engine::ui::LetterCase LetterCase() const { return _letterCase; }
    void SetLetterCase(engine::ui::LetterCase letterCase);
    bool Localize() const { return _localize; }
    void SetLocalize(bool isLocalized);

    // Installed by the client: the text in the player's language, and the client's own tags.
    static std::string (*Localizer)(const std::string& text);
    static std::string (*PreProcess)(Label& label, const std::string& text);
    static void LanguageChanged();  // all labels with Localize ask again

    std::shared_ptr<engine::Material> Material() const override;
    void OnFill(Verts& verts, Uvs& uvs, Colors& colors) override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(Label)

protected:
    virtual std::string OnPreProcessText(const std::string& text) { return text; }
    // After each fill, when Geo is complete. Refill draws anew with another alpha and does not come here again.
    virtual void OnProcessedText() {}
    void Refill(float finalAlpha);

    bool PlacesOthers() const override;
    bool IsPixelExact() const override { return true; }
    void Fit(const Fitting& fitting) override;  // a size that follows from the text wins
    void SettleSize() override;
    std::size_t PictureBegin(const Verts& verts) const override;
    void Fill() override;

private:
    void TextChanged();
    void LayoutChanged();
    const TextLayout& LaidOut();
    float AlignmentShare() const;
    void AddGlyphs(const TextLayout& layout, bool isEffect, Verts& verts, Uvs& uvs, Colors& colors) const;

    std::string _text;
    mutable std::shared_ptr<engine::ui::Font> _font;  // "main" unless another is given
    int _fontSize = 22;
    int _minFontSize = 10;
    FontStyle _style = FontStyle::Normal;
    engine::ui::Overflow _overflow = engine::ui::Overflow::ResizeFreely;
    int _wrapWidth = 0;
    bool _multiLine = true;
    TextAlignment _alignment = TextAlignment::Automatic;
    Vec2 _spacing{0};  // more room between signs, between lines
    TextEffect _effect = TextEffect::None;
    engine::Color _effectColor{0.07f, 0.06f, 0.04f, 0.9f};
    Vec2 _effectDistance{1.5f, 1.5f};
    bool _markup = true;
    engine::ui::LetterCase _letterCase = engine::ui::LetterCase::AsWritten;
    bool _localize = false;

    std::optional<std::string> _processed;
    std::optional<ShapedText> _shaped;
    std::optional<TextLayout> _layout;
    Vec2 _laidOutFor{0};  // the label's size then
    int _fontChanges = 0;
    std::optional<float> _refillAlpha;
};
}
