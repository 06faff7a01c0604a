/*
 * Draws a cheat button and turns taps into Clicked signals; what a cheat does is left to the
 * listeners. The colours follow from the type and the checked, pressed and disabled flags, so each
 * setter of a flag refreshes them. A select button steps to its next choice before it signals, so
 * listeners already read the new command. The multiply button shares the pressed look and the
 * disabled flag but signals with its own count.
 */
#include "developer/cheats/CheatCommandButton.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

using engine::Concat;

REFLECT_COMPONENT(CheatCommandMultiplyButton, engine::Component, FIELDS(), CALLS())
REFLECT(CheatCommandButton::Colors, Foreground, Background)
REFLECT_COMPONENT(CheatCommandButton, engine::Component,
                  FIELDS(_border, _background, _icon, _arrow, _checkBox, _multiplyBorder, _label, _multiplyLabel,
                         _multiplyButton, _defaultColors, _selectColors, _toggleColors, _disabledColors, _checkedSprite,
                         _uncheckedSprite),
                  CALLS())

void CheatCommandButton::Init(ButtonType type, std::string_view text, std::string_view command,
                              std::string_view message) {
    // The type has to be set first, since SetIsChecked below picks colours and the check box
    // sprite by it.
    _type = type;
    _command = command;
    _message = message;
    _label->SetText(text);
    _icon->Object().SetActive(false);
    _arrow->Object().SetActive(type == ButtonType::ParentMenu);
    _checkBox->Object().SetActive(type == ButtonType::Toggle);
    SetIsChecked(_isChecked);
    // Takes away an earlier multiply button, so a new one must be set after Init.
    SetMultiplyButton(0);
}

void CheatCommandButton::InitToSelectButton(Choices choices, std::string_view group) {
    _choices = std::move(choices);
    _group = group;
    // Reads the member, as the parameter has been moved from. Without choices, caption and command
    // are empty.
    Init(ButtonType::Select, _choices.empty() ? "" : _choices.front().second,
         _choices.empty() ? "" : _choices.front().first);
}

void CheatCommandButton::SetIsChecked(bool isChecked) {
    _isChecked = isChecked;
    RefreshColor();
    if (_type == ButtonType::Toggle)
        SetSprite(*_checkBox, isChecked ? _checkedSprite : _uncheckedSprite);
}

void CheatCommandButton::SetIsDisabled(bool isDisabled) {
    _isDisabled = isDisabled;
    RefreshColor();
}

void CheatCommandButton::SetSprite(engine::ui::Sprite& sprite, std::string_view name) {
    sprite.SetSpriteName(name);
    // A name that leads to no sprite data shows the question icon instead of nothing.
    if (!sprite.SpriteData())
        sprite.SetSpriteName("icon_question");
}

void CheatCommandButton::RefreshColor() {
    // The first match wins: disabled goes before pressed, and pressed before checked. A checked
    // toggle thus shows the select colours while held down and the toggle colours once released.
    const Colors& colors = _isDisabled                                     ? _disabledColors
                           : _isPressed                                    ? _selectColors
                           : _isChecked && _type == ButtonType::Toggle     ? _toggleColors
                           : _isChecked && _type == ButtonType::ParentMenu ? _selectColors
                                                                           : _defaultColors;
    for (engine::ui::Widget* part : std::initializer_list<engine::ui::Widget*>{
             _icon, _arrow, _checkBox, _multiplyBorder, _multiplyLabel, _border, _label})
        part->SetColor(colors.Foreground);
    _background->SetColor(colors.Background);
}

void CheatCommandButton::SetMultiplyButton(int count) {
    _multiplyCount = count;
    _multiplyButton->Object().SetActive(count > 0);
    if (count < 1)
        return;
    _multiplyLabel->SetText(Concat('x', count));
    _multiplyButton->Pressed.Set([this](bool isDown) { OnPress(isDown); });
    // This way round OnClick needs its own test for disabled, and it doesn't move a select button
    // to its next choice.
    _multiplyButton->Clicked.Set([this] {
        if (!_isDisabled)
            Clicked(*this, _multiplyCount);
    });
}

void CheatCommandButton::OnPress(bool isDown) {
    if (_isDisabled)
        return;
    _isPressed = isDown;
    RefreshColor();
}

void CheatCommandButton::OnClick() {
    if (_isDisabled)
        return;
    if (_type == ButtonType::Select && !_choices.empty()) {
        const auto shown = std::ranges::find(_choices, _command, &Choices::value_type::first);
        const std::size_t at = shown == _choices.end() ? 0 : static_cast<std::size_t>(shown - _choices.begin());
        // Wraps around: of three choices the second (1) leads to 2, and the third to 3 % 3 = 0. A
        // command that isn't among them counts as the first, and a single choice leads to itself.
        const auto& [command, caption] = _choices[(at + 1) % _choices.size()];
        _command = command;
        _label->SetText(caption);
    }
    Clicked(*this, 0);
}
