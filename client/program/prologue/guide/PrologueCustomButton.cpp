/*
 * Fits a button's label to its text, alone or in a row of equal width, and colours its parts while
 * it is pressed.
 */
#include "prologue/guide/PrologueCustomButton.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "uikit/PresetColor.h"

using engine::Color;

REFLECT_COMPONENT(PrologueCustomButton, engine::Component,
                  FIELDS(_label, _labelBg, _labelWidget, _bg, _icon, _colorSprite), CALLS())

namespace {
constexpr Color Clear{0, 0, 0, 0};
}

const std::string& PrologueCustomButton::GetText() const {
    return _label->Text();
}

int PrologueCustomButton::Show(std::string_view text) {
    constexpr int Margins = 30;
    _label->SetText(text);
    // Measured after the text is set. The fraction is cut off: a printed width of 84.6 gives 84 +
    // 30 = 114.
    return static_cast<int>(_label->PrintedSize().x) + Margins;
}

void PrologueCustomButton::SetLabelWidth(int width) {
    _labelWidget->SetWidth(width);
    // The anchors are updated after the width, so that text and background follow the new size.
    _label->UpdateAnchors();
    _labelBg->UpdateAnchors();
}

void PrologueCustomButton::SetText(std::string_view text) {
    SetLabelWidth(Show(text));
}

void PrologueCustomButton::SetButtonsText(std::span<const std::string> texts,
                                          std::span<PrologueCustomButton* const> buttons) {
    // Surplus texts or buttons are left alone.
    const std::size_t count = std::min(texts.size(), buttons.size());
    int width = 0;
    for (std::size_t i = 0; i < count; ++i)
        width = std::max(width, buttons[i]->Show(texts[i]));
    for (PrologueCustomButton* button : buttons.first(count))
        button->SetLabelWidth(width);
}

Color PrologueCustomButton::GetColor() const {
    return _colorSprite ? _colorSprite->Color() : Clear;
}

void PrologueCustomButton::SetColor(const Color& color) {
    if (_colorSprite)
        _colorSprite->SetColor(color);
}

void PrologueCustomButton::PressAnimation(bool press) {
    // Clear stands for not yet read. The icon's colour has to be kept before the first tint, or
    // releasing would restore yellow.
    if (_defaultColor == Clear)
        _defaultColor = _icon->Color();
    for (engine::ui::Sprite* part : {_bg.Get(), _labelBg.Get(), _icon.Get()})
        part->SetColor(press ? PresetColor::UIYellow : _defaultColor);
}
