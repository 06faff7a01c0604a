/*
 * Turns a slider's position between 0 and 1 into a number in a range, and back. Set fixes the
 * range, step and text function; later moves of the slider go through UpdateValue, which snaps the
 * value and redraws the label.
 */
#include "uikit/MessageBoxSlideSelector.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "text/T.h"

REFLECT_COMPONENT(MessageBoxSlideSelector, engine::Component,
                  FIELDS(_slider, _minLabel, _maxLabel, _currentLabel, _currentLabelBg), CALLS())

engine::ui::Widget* MessageBoxSlideSelector::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

float MessageBoxSlideSelector::ShareOf(float value) const {
    // An empty range counts as full, which avoids dividing by zero; Value is then Min.
    return Min >= Max ? 1 : std::clamp((value - Min) / (Max - Min), 0.0f, 1.0f);
}

std::string MessageBoxSlideSelector::TextOf(float value) const {
    return _toString ? _toString(value) : L10N::T::Format("{0}", value);
}

void MessageBoxSlideSelector::Set(float min, float max, float current, float unit, ToString toString) {
    if (!_slider)
        _slider = &Object().GetOrAdd<engine::ui::Slider>();
    // Removed first, so that a second Set does not leave two handlers.
    _slider->Changed.Remove(*this);
    _slider->Changed.Add(*this, &MessageBoxSlideSelector::UpdateValue);
    Min = min;
    Max = std::max(min, max);
    // The maximum drops to the last whole step: 0 to 10 in steps of 3 ends at 9.
    if (unit > 0)
        Max = Min + unit * std::trunc((Max - Min) / unit);
    _unit = unit;
    _toString = std::move(toString);
    if (_minLabel)
        _minLabel->SetText(TextOf(Min));
    if (_maxLabel)
        _maxLabel->SetText(TextOf(Max));
    if (_currentLabel && _currentLabelBg) {
        // As wide as the longest text, so that it does not change under the finger.
        _currentLabel->SetText(TextOf(Max));
        const engine::Vec2 size = _currentLabel->PrintedSize();
        _currentLabelBg->SetDimensions(static_cast<int>(size.x) + 30, static_cast<int>(size.y) + 30);
    }
    _slider->SetValue(ShareOf(std::clamp(current, Min, std::max(min, max))), false);
    UpdateValue();
}

void MessageBoxSlideSelector::UpdateValue() {
    Value = Min + (Max - Min) * _slider->Value();
    if (_unit > 0) {
        // The slider moves onto the step too: from 0 to 9 in steps of 3, position 0.4 gives 3.6,
        // which becomes 3, a third of the way.
        Value = Min + _unit * std::nearbyint((Value - Min) / _unit);
        _slider->SetValue(ShareOf(Value), false);
    }
    if (_currentLabel)
        _currentLabel->SetText(TextOf(Value));
}
