/*
 * Builds an amount from key presses and hands it to a callback once it is confirmed. Buttons and
 * keyboard share one path: Append works out the new number, SetValue caps it and redraws the
 * label. Confirm closes the popup before it reports; hiding it without Confirm calls nothing.
 */
#include "items/NumberInputPopup.h"

#include <algorithm>
#include <limits>

#include "engine/input/FrameInput.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/Inventory.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(NumberInputPopup, TooltipBase,
                  FIELDS(_valueLabel, _currencyIcon, _titleLabel, _numbers, _00Button, _bsButton, _clearButton,
                         _confirmButton),
                  CALLS())

using Logic::Item::Inventory;

void NumberInputPopup::OnAwake() {
    for (std::size_t digit = 0; digit < _numbers.size(); ++digit)
        if (_numbers[digit])
            _numbers[digit]->Clicked.Add(*this, [this, digit] { Append(10, static_cast<int>(digit)); });
    // Two zeros at once: 7 becomes 700. The back key drops the last digit by whole division, so
    // 705 becomes 70.
    if (_00Button)
        _00Button->Clicked.Add(*this, [this] { Append(100, 0); });
    if (_bsButton)
        _bsButton->Clicked.Add(*this, [this] { SetValue(_value / 10); });
    if (_clearButton)
        _clearButton->Clicked.Add(*this, [this] { SetValue(0); });
    if (_confirmButton)
        _confirmButton->Clicked.Add(*this, &NumberInputPopup::Confirm);
}

void NumberInputPopup::Show(std::int64_t initialValue, Currency currency, std::string_view title, OnConfirm onConfirm,
                            std::int64_t maxValue) {
    // The limit comes first, since SetValue would otherwise cap the initial value by that of the
    // last showing.
    _maxValue = maxValue;
    SetValue(initialValue);
    if (_currencyIcon)
        _currencyIcon->SetSpriteName(Inventory::GetIcon(currency));
    UIUtility::SetLabelText(_titleLabel, title);
    _confirmed = std::move(onConfirm);
    TooltipBase::Show();
}

void NumberInputPopup::SetValue(std::int64_t value) {
    value = std::min(value, _maxValue);
    if (std::exchange(_value, value) != value)
        UIUtility::SetLabelText(_valueLabel, Inventory::CurrencyFormat(value));
}

// A keyboard does, too.
void NumberInputPopup::OnLateFrame() {
    namespace Key = engine::Key;
    if (!IsVisible())
        return;
    const auto isPressed = [&pressed = engine::CurrentInput().Pressed](int key) {
        return pressed.test(static_cast<std::size_t>(key));
    };
    // The row above the letters and the keypad count once per digit and frame. Several digits in
    // one frame are added from low to high.
    for (int digit = 0; digit < 10; ++digit)
        if (isPressed('0' + digit) || isPressed(Key::Keypad0 + digit))
            Append(10, digit);
    if (isPressed(Key::Backspace))
        SetValue(_value / 10);
    // Comes after the digits, so one typed in the same frame still counts.
    if (isPressed(Key::Return) || isPressed(Key::KeypadEnter))
        Confirm();
}

void NumberInputPopup::Append(int factor, int digit) {
    constexpr std::int64_t Greatest = std::numeric_limits<std::int64_t>::max();
    // The test divides instead of multiplying, because a signed overflow is undefined. An amount
    // too long for 64 bits becomes the greatest number, which SetValue then cuts to the limit.
    SetValue(_value > (Greatest - digit) / factor ? Greatest : _value * factor + digit);
}

void NumberInputPopup::Confirm() {
    if (!IsVisible())
        return;
    // Callback and value are taken out before hiding, so the callback may show this popup again
    // without losing its new settings.
    const auto confirmed = std::exchange(_confirmed, nullptr);
    const std::int64_t value = _value;
    Hide();
    if (confirmed)
        confirmed(value);
}
