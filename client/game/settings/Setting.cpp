/*
 * Tells the reflection the names of the settings' enums and fields, and answers of a setting
 * whether its kind carries a value and whether it offers an option.
 */
#include "settings/Setting.h"

#include "core/ListExtensions.h"
#include "engine/types/Reflect.h"

namespace System::Config {

REFLECT_ENUM(SettingType, Invalid, Toggle, Slider, TextLabel, Button, TextInput, Locale, Category, Grid, Switch,
             CheckBox, Account, ButtonBox, TinyButton)
REFLECT_ENUM(PresetValue, QPA, PlayerName, Facebook, GooglePlus)
REFLECT(SettingRecord, Type, DebugBuild, HideOnPrologue, Platform, Countries, Locales, Default, GridNumber,
        PrepareLabelText, Options, Range, Threshold, (Preset, "Value"), Number)

bool Setting::HoldsValue() const {
    // Headings, grids, text labels, plain buttons and accounts fall to the default.
    switch (Type) {
        case SettingType::Toggle:
        case SettingType::Slider:
        case SettingType::TextInput:
        case SettingType::Locale:
        case SettingType::Switch:
        case SettingType::CheckBox:
        case SettingType::ButtonBox:
            return true;
        default:
            return false;
    }
}

bool Setting::Contains(std::string_view option) const {
    // Index 0 is a hit too, so the first option counts.
    return Utils::Extensions::IndexOfIgnoreCase(Options, option) >= 0;
}
}
