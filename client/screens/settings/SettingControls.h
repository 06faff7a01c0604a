#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"

namespace engine::ui {
class Label;
class Slider;
}
class Selectable;

// One of several options, with an arrow at each side.
class ToggleWidget : public engine::Component {
public:
    using ToText = std::function<std::string(const std::string& option)>;

    // Which option the player wants. Whoever listens decides and shows it with SetValue; else it is shown at once.
    engine::Signal<const std::string&> ValueChanged;

    void SetOptions(std::vector<std::string> options, ToText toText = {});
    void SetValue(std::string_view value);
    const std::string& Value() const { return _value; }
    int Index() const;  // 0 for a value that is no option
    void MoveIndex(int offset);

    void OnCreate() override;

    REFLECTED_COMPONENT(ToggleWidget)

private:
    engine::Ref<engine::ui::Label> Text;
    engine::Ref<Selectable> Left;
    engine::Ref<Selectable> Right;
    std::vector<std::string> _options;
    ToText _toText;
    std::string _value;
};

// A number between two others. It tells of a new one when the finger goes up.
class SliderWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    engine::Signal<float> ValueChanged;

    void SetRange(float min, float max, float threshold);  // a threshold above 0 is the step at which it rests
    void SetValue(float value);

    void OnCreate() override;
    void OnPress(bool isDown) override;

    REFLECTED_COMPONENT(SliderWidget)

private:
    float Value() const;
    void ShowNumber();

    engine::Ref<engine::ui::Slider> _slider;
    engine::Ref<engine::ui::Label> _numberLabel;  // how full it is, in percent
    float _min = 0;
    float _max = 1;
    float _threshold = 0;
};
