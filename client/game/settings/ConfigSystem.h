#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "settings/Setting.h"

// The player's settings on this device: what the document "config_menu" offers, what he chose, and what that changes.
// They live as long as the program.
class ConfigSystem {
public:
    using Setting = System::Config::Setting;
    using Value = System::Config::SettingValue;
    using Tab = std::vector<std::shared_ptr<Setting>>;

    static inline engine::OrderedMap<std::string, Tab> Settings;  // by the name of the tab

    // Applies what he chose before, when the program starts.
    static void Initialize();
    static void LoadFromJson();
    static void LoadConfigValue();

    // Applies a value and, if asked, keeps it. Answers what was really applied: a choice that the device can't follow
    // becomes one that it can.
    static Value ChangeValue(std::string_view key, const Value& value, bool save);
    static void SetValue(std::string_view key, const Value& value);  // in the table alone
    static void SaveValue(std::string_view key, const Value& value);
    static void RefreshValue(std::string_view key);  // applies the present one again

    static float GetVolume(std::string_view key);
    static float GetBgmVolume() { return GetVolume("bgm_volume"); }
    static float GetSfxVolume() { return GetVolume("sfx_volume"); }
    static std::string GetPresetValue(System::Config::PresetValue preset);

    // "high", "medium" or "low"; anything else becomes what suits the device.
    static std::string ChangeResolution(std::string_view value);
    // At once on the title screen. In the game the player is asked first, because it has to start again.
    static std::string ChangeLocale(std::string_view value);

private:
    static Value Apply(std::string_view key, const Value& value);
    static Value Restore(const Setting& setting);
    static Setting* Find(std::string_view key);
};
