/*
 * Fills a row from a setting and turns what its controls report into two signals, Changed for a
 * wanted value and Pressed for a click. The controls are optional, so the same code serves every
 * pattern and skips what a pattern lacks. Firing Changed leaves _value alone; the listener answers
 * with ShowValue, which stores the value and updates the controls. Set must come before anything
 * that reads the setting, since Key and Setting dereference it.
 */
#include "settings/SettingItem.h"

#include "accountkit/QPAccount.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "settings/ConfigSystem.h"
#include "settings/SettingControls.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"
#include "uikit/BinaryToggleSlider.h"
#include "uikit/Selectable.h"
#include "uikit/SelectableButton.h"

using engine::Concat;
using L10N::T;

REFLECT_COMPONENT(SettingItem, engine::Component,
                  FIELDS(_type, _label, _line, _text, _toggle, _slider, _input, _switch, _box, _button), CALLS())

// How the player has signed in.
static std::string NameOfLogin() {
    switch (QPAccount::Instance().GetLoginType()) {
        case QPLoginType::QPLoginTypeFaceBook:
            return std::string(T::_("Facebook"));
        case QPLoginType::QPLoginTypeGooglePlus:
            return std::string(T::_("Google"));
        case QPLoginType::QPLOginTypeGameCenter:
            return std::string(T::_("Google (Game Center)"));
        case QPLoginType::QPLoginTypeDefault:
            return "Default";
        // Takes in the guest type and every other type not named above.
        default:
            return std::string(T::_("Guest"));
    }
}

engine::ui::Widget* SettingItem::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

SelectableButton* SettingItem::Button() const {
    return _button;
}

void SettingItem::OnCreate() {
    // The argument type of each lambda picks the alternative of the variant, string, float or
    // bool, by which ShowValue later finds the control.
    if (_toggle)
        _toggle->ValueChanged.Add(*this, [this](const std::string& option) { Changed(*this, option); });
    if (_slider)
        _slider->ValueChanged.Add(*this, [this](float value) { Changed(*this, value); });
    if (_switch)
        _switch->ValueChanged.Add(*this, [this](bool isOn) { Changed(*this, isOn); });
    if (_input)
        _input->Selected.Add(*this, [this](bool isSelected) {
            // Reported once, when the field loses the selection, and not with each letter.
            if (!isSelected)
                Changed(*this, _input->Value());
        });
    if (_box)
        _box->Clicked.Add(*this, [this] {
            // A check box asks for the opposite of what it shows. ShowValue sets it when the
            // listener has answered.
            if (_type == SettingType::CheckBox)
                Changed(*this, !_box->Selected());
            else
                Pressed(*this);
        });
    if (_button)
        _button->Clicked.Add(*this, [this] { Pressed(*this); });
}

bool SettingItem::Set(std::shared_ptr<const System::Config::Setting> setting) {
    _setting = std::move(setting);
    // Rows are reused, so the value of the former setting is dropped. If false is returned below,
    // the row already carries the new key and captions, and the caller has to take it back.
    _value = {};
    Object().Name = Key();
    if (_label)
        _label->SetText(Caption());
    if (_button)
        _button->SetText(LocalizeSystem::Get(Concat("#config_button_", Key())));
    // The empty text for other types clears what the row showed before.
    if (_text)
        _text->SetText(_type == SettingType::TextLabel ? ConfigSystem::GetPresetValue(_setting->Preset)
                       : _type == SettingType::Account ? NameOfLogin()
                                                       : "");
    if (_type == SettingType::Account)
        ShowLink(QPAccount::Instance().GetLoginType() == QPLoginType::QPLoginTypeGuest);
    // A grid may have hidden the line when the row was last used.
    ShowBgLine(true);
    // Comes before ShowValue because the slider scales a value by its range, and the toggle would
    // replace a value missing from its old options.
    if (!SetOptions())
        return false;
    ShowValue(_setting->Value);
    return true;
}

// Only guests have something to link. The text stands beside the button, or in its place.
void SettingItem::ShowLink(bool isShown) {
    constexpr int Margin = 24;
    // An account row needs both the button and the text, as neither is checked here.
    _button->Object().SetActive(isShown);
    // With a button 160 wide, the text ends at -24 - (160 + 24) = -208 from its right anchor.
    // Without the button it ends at -24.
    _text->Anchor.Right.Absolute = -Margin - (isShown ? _button->Widget()->Width() + Margin : 0);
    _text->UpdateAnchors();
}

std::string SettingItem::Caption() const {
    // A label text in the setting wins. Otherwise a key such as music is looked up as
    // #config_music.
    return _setting->PrepareLabelText.empty() ? std::string(LocalizeSystem::Get(Concat("#config_", Key())))
                                              : _setting->PrepareLabelText;
}

// False means that the control would have nothing to offer: a toggle without options, or a slider
// without a rising range. A locale row takes its options from LocalizeSystem and ignores those of
// the setting. Rows with neither control pass.
bool SettingItem::SetOptions() {
    if (_type == SettingType::Locale && _toggle) {
        std::vector<std::string> locales;
        for (const LocalizeSystem::LocaleItem& locale : LocalizeSystem::Locales)
            locales.emplace_back(locale.Locale);
        _toggle->SetOptions(std::move(locales), [](const std::string& locale) {
            return std::string(LocalizeSystem::GetLocaleName(locale));
        });
    } else if (_toggle) {
        if (_setting->Options.empty())
            return false;
        // The key is copied into the lambda, because the toggle keeps it and calls it after this
        // method has returned. Option high of key quality is looked up as #config_quality_high.
        _toggle->SetOptions(_setting->Options, [key = Key()](const std::string& option) {
            return std::string(LocalizeSystem::Get(Concat("#config_", key, '_', option)));
        });
    } else if (_slider) {
        const std::vector<float>& range = _setting->Range;
        if (range.size() < 2 || range[0] >= range[1])
            return false;
        _slider->SetRange(range[0], range[1], _setting->Threshold);
    }
    return true;
}

// The type held in the variant decides which controls are touched. A value that fits no control of
// the row is still stored, and Value() returns it.
void SettingItem::ShowValue(const SettingValue& value) {
    _value = value;
    if (const auto* text = std::get_if<std::string>(&value)) {
        if (_toggle)
            _toggle->SetValue(*text);
        if (_input)
            _input->SetValue(*text);
    } else if (const float* number = std::get_if<float>(&value)) {
        if (_slider)
            _slider->SetValue(*number);
    } else if (const bool* isOn = std::get_if<bool>(&value)) {
        // A switch that already stands right is left alone.
        if (_switch && _switch->Value() != *isOn)
            _switch->Set(*isOn ? 1.0f : 0.0f, false, false);
        if (_box)
            _box->SetSelected(*isOn);
    }
}

void SettingItem::ShowBgLine(bool show) {
    if (_line)
        _line->SetActive(show);
}

void SettingItem::SetControlEnabled(bool isEnabled) {
    // Only a switch can be disabled; for other rows the call does nothing.
    if (_switch)
        _switch->SetSuppressed(!isEnabled);
}
