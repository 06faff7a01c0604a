#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/types/Reflected.h"

// The settings as the document "config_menu" lists them.
namespace System::Config {

enum class SettingType {
    Invalid,
    Toggle,  // one of several options
    Slider,
    TextLabel,
    Button,
    TextInput,
    Locale,
    Category,  // a heading
    Grid,      // holds the rows that follow and name its number
    Switch,
    CheckBox,
    Account,
    ButtonBox,
    TinyButton,
};
REFLECTED_ENUM(SettingType)

// What a text label shows.
enum class PresetValue {
    QPA,  // the publisher's account id
    PlayerName,
    Facebook,
    GooglePlus,
};
REFLECTED_ENUM(PresetValue)

// What the document says of a setting. Lists that are empty rule nobody out.
struct SettingRecord {
    SettingType Type = SettingType::Invalid;
    bool DebugBuild = false;  // for developers alone
    bool HideOnPrologue = false;
    std::vector<std::string> Platform;   // "Android", "Ios", "Desktop"
    std::vector<std::string> Countries;  // two letters
    std::vector<std::string> Locales;
    std::string Default;
    int GridNumber = 0;            // of the grid that it lies in; 0 for none
    std::string PrepareLabelText;  // in place of the text under its key
    std::vector<std::string> Options;
    std::vector<float> Range;  // lowest, highest
    float Threshold = 0;       // the step of a slider; 0 for none
    PresetValue Preset = PresetValue::QPA;
    int Number = 0;  // of a grid
    REFLECTED
};

// By the kind of setting; none until it has one.
using SettingValue = std::variant<std::monostate, bool, float, std::string>;

struct Setting : SettingRecord {
    std::string Key;
    SettingValue Value;

    bool HoldsValue() const;
    bool Contains(std::string_view option) const;  // in any letter case
};
}
