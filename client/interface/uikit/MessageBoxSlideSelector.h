#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Slider;
class Sprite;
class Widget;
}

// Lets the player choose a number in a message box.
class MessageBoxSlideSelector : public engine::Component {
public:
    using ToString = std::function<std::string(float)>;

    // A unit above 0 keeps the value on whole steps from `min` on. Without `toString` the plain number is shown.
    void Set(float min, float max, float current, float unit, ToString toString);
    void Set(float min, float max, float current, ToString toString) { Set(min, max, current, 0, std::move(toString)); }

    float Min = 0;
    float Max = 0;
    float Value = 0;
    engine::ui::Widget* Widget() const;

    REFLECTED_COMPONENT(MessageBoxSlideSelector)

private:
    void UpdateValue();
    float ShareOf(float value) const;
    std::string TextOf(float value) const;

    engine::Ref<engine::ui::Label> _minLabel;
    engine::Ref<engine::ui::Label> _maxLabel;
    engine::Ref<engine::ui::Label> _currentLabel;
    engine::Ref<engine::ui::Sprite> _currentLabelBg;
    engine::Ref<engine::ui::Slider> _slider;
    ToString _toString;
    float _unit = 0;
};
