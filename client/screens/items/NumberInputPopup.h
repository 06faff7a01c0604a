/*
 * Declares a popup that takes an amount by button or keyboard and passes it on through a callback.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "shared/Economy.h"
#include "ui/TooltipBase.h"

namespace engine::ui {
class Label;
class Sprite;
}
class SelectableButton;

// Keys for an amount of money.
class NumberInputPopup : public TooltipBase {
public:
    using Currency = Shared::Economy::Currency;
    using OnConfirm = std::function<void(std::int64_t)>;

    // Sets limit, value, title and callback anew for each showing; a callback left from before is
    // replaced.
    void Show(std::int64_t initialValue, Currency currency, std::string_view title, OnConfirm onConfirm,
              std::int64_t maxValue);
    void SetValue(std::int64_t value);  // at most the greatest one

    void OnLateFrame() override;

    REFLECTED_COMPONENT(NumberInputPopup)

protected:
    void OnAwake() override;

private:
    // Multiplies the value by the factor and adds the digit: 12 with 10 and 5 gives 125.
    void Append(int factor, int digit);
    void Confirm();

    engine::Ref<engine::ui::Label> _valueLabel;
    engine::Ref<engine::ui::Sprite> _currencyIcon;
    engine::Ref<engine::ui::Label> _titleLabel;
    std::vector<engine::Ref<SelectableButton>> _numbers;  // the key for 0 first
    engine::Ref<SelectableButton> _00Button;
    engine::Ref<SelectableButton> _bsButton;
    engine::Ref<SelectableButton> _clearButton;
    engine::Ref<SelectableButton> _confirmButton;
    // Starts at an amount no key can produce, so that even a first value of 0 counts as a change
    // and gets drawn.
    std::int64_t _value = -1;
    OnConfirm _confirmed;
    std::int64_t _maxValue = 0;
};
