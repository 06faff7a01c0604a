#pragma once

#include <memory>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "settings/Setting.h"

namespace engine::ui {
class Label;
class TextInput;
class Widget;
}
class BinaryToggleSlider;
class Selectable;
class SelectableButton;
class SliderWidget;
class ToggleWidget;

// A row of the settings: what it is called, and the control that its kind of setting has. The layout holds one pattern
// of each kind.
class SettingItem : public engine::Component {
public:
    using SettingType = System::Config::SettingType;
    using SettingValue = System::Config::SettingValue;
    static constexpr int NodeHeight = 84;

    engine::Signal<SettingItem&, const SettingValue&> Changed;  // the player wants another value
    engine::Signal<SettingItem&> Pressed;

    // False for a setting that offers nothing to choose.
    bool Set(std::shared_ptr<const System::Config::Setting> setting);
    void ShowValue(const SettingValue& value);
    void ShowBgLine(bool show);
    void SetControlEnabled(bool isEnabled);

    const System::Config::Setting& Setting() const { return *_setting; }
    const std::string& Key() const { return _setting->Key; }
    SettingType Type() const { return _type; }
    const SettingValue& Value() const { return _value; }
    engine::ui::Widget* Widget() const;
    SelectableButton* Button() const;

    void OnCreate() override;

    REFLECTED_COMPONENT(SettingItem)

private:
    std::string Caption() const;
    bool SetOptions();
    void ShowLink(bool isShown);

    SettingType _type = SettingType::Invalid;
    engine::Ref<engine::ui::Label> _label;
    engine::Ref<engine::SceneObject> _line;  // below it
    engine::Ref<engine::ui::Label> _text;
    engine::Ref<ToggleWidget> _toggle;
    engine::Ref<SliderWidget> _slider;
    engine::Ref<engine::ui::TextInput> _input;
    engine::Ref<BinaryToggleSlider> _switch;
    engine::Ref<Selectable> _box;  // a check box, or the whole row
    engine::Ref<SelectableButton> _button;

    std::shared_ptr<const System::Config::Setting> _setting;
    SettingValue _value;
};
