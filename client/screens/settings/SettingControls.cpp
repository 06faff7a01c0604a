/*
 * Two controls for picking a value: one steps through a list of strings, the other maps a slider
 * position to a range. Their SetValue does not fire ValueChanged, so a listener can answer the
 * signal with it. SetRange only stores its limits, so SetValue has to follow it.
 */
#include "settings/SettingControls.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(ToggleWidget, engine::Component, FIELDS(Text, Left, Right), CALLS())
REFLECT_COMPONENT(SliderWidget, engine::Component, FIELDS(_slider, _numberLabel), CALLS())

void ToggleWidget::OnCreate() {
    if (Left)
        Left->Clicked.Add(*this, [this] { MoveIndex(-1); });
    if (Right)
        Right->Clicked.Add(*this, [this] { MoveIndex(1); });
}

void ToggleWidget::SetOptions(std::vector<std::string> options, ToText toText) {
    if (options.empty())
        return;
    _options = std::move(options);
    _toText = std::move(toText);
    // Index() falls back to 0, so a value that the new list lacks becomes its first option.
    SetValue(std::string(_options[static_cast<std::size_t>(Index())]));
}

void ToggleWidget::SetValue(std::string_view value) {
    _value = value;
    if (Text)
        Text->SetText(_toText ? _toText(_value) : _value);
}

int ToggleWidget::Index() const {
    const auto found = std::ranges::find(_options, _value);
    return found == _options.end() ? 0 : static_cast<int>(found - _options.begin());
}

void ToggleWidget::MoveIndex(int offset) {
    if (_options.empty())
        return;
    const int count = static_cast<int>(_options.size());
    // Wraps at both ends. With 3 options, -1 from index 0 gives (-1 % 3 + 3) % 3 = 2, the last
    // one.
    const std::string next = _options[static_cast<std::size_t>(((Index() + offset) % count + count) % count)];
    if (ValueChanged.IsEmpty())
        SetValue(next);
    else
        ValueChanged(next);
}

void SliderWidget::OnCreate() {
    if (_slider)
        _slider->Changed.Add(*this, &SliderWidget::ShowNumber);
}

void SliderWidget::SetRange(float min, float max, float threshold) {
    _min = min;
    _max = max;
    _threshold = threshold;
}

void SliderWidget::SetValue(float value) {
    // An empty range would divide by zero, so the slider keeps its place then.
    if (_slider && _max > _min)
        _slider->SetValue((value - _min) / (_max - _min), false);
    ShowNumber();
}

// Halves go to the even step.
float SliderWidget::Value() const {
    const float value = _min + (_max - _min) * (_slider ? _slider->Value() : 0);
    // With a step of 5, 12.5 becomes 10 and 17.5 becomes 20. The clamp matters when a limit is no
    // multiple of the step: 13 of at most 13 rounds to 15 and comes back to 13.
    return _threshold > 0 ? std::clamp(std::nearbyint(value / _threshold) * _threshold, _min, _max) : value;
}

void SliderWidget::OnPress(bool isDown) {
    if (isDown)
        return;
    const float value = Value();
    // Moves the slider onto the step before anyone is told.
    SetValue(value);
    ValueChanged(value);
}

void SliderWidget::ShowNumber() {
    if (_numberLabel && _slider)
        _numberLabel->SetText(engine::Concat(std::lround(_slider->Value() * 100)));
}
