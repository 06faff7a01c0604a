/*
 * Fills the settings table from a JSON document and carries the chosen values to the parts of the
 * game that they govern. Initialize loads the rows first and then sends the stored or default
 * value of each through ChangeValue without saving. Later choices take the same way: Apply puts
 * the value into effect and may correct it, SetValue writes the result into the table, and
 * SaveValue keeps it on the device. The table is static and shared, and PushNotificationSystem
 * fills one of its tabs too.
 */
#include "settings/ConfigSystem.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include <rapidjson/document.h>

#include "accountkit/QPAccount.h"
#include "accountkit/ZimAPI.h"
#include "core/DeveloperMode.h"
#include "core/DeviceInfo.h"
#include "core/Enums.h"
#include "core/ListExtensions.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "gamedata/Loader.h"
#include "music/BgmManager.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "render/shadows/PlaneShadowManager.h"
#include "settings/PushNotificationSystem.h"
#include "sound/SoundManager.h"
#include "sound/music/MusicManager.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"
#include "ui/ScreenCapture.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/OrientationController.h"
#include "world/Firefly.h"

using engine::Concat;
using L10N::T;
using namespace System::Config;
using Utils::Extensions::EqualsIgnoreCase;
using Utils::Extensions::IndexOfIgnoreCase;

namespace {
constexpr std::string_view Document = "config_menu";
constexpr std::string_view PlatformNames[] = {"Desktop", "Android", "Ios"};  // by Platform::Kind

// The setting "fps" is kept under "option:fps". Restore and SaveValue both build the key here;
// another prefix would lose what players have stored.
std::string StoreKey(std::string_view key) {
    return Concat("option:", key);
}

// A number, a switch or an empty value gives an empty text.
std::string TextOf(const SettingValue& value) {
    const auto* text = std::get_if<std::string>(&value);
    return text ? *text : std::string();
}

// Null when the entry says nothing that this client knows.
std::shared_ptr<Setting> ReadSetting(const std::string& key, const rapidjson::Value& entry) {
    auto setting = std::make_shared<Setting>();
    try {
        engine::ReadJson(SettingRecord::Reflection, entry, static_cast<SettingRecord*>(setting.get()),
                         {.Keys = engine::JsonOptions::KeyStyle::AnyCase, .HasEnumNames = true});
    } catch (const engine::JsonError& error) {
        // One unreadable entry is logged and left out, and the rest of the document still loads.
        engine::Log::Error(Concat("The setting ", key, " can't be read: ", std::string_view(error.what())));
        return nullptr;
    }
    setting->Key = key;
    if (key == "resolution" && !DeviceInfo::IsLowResolutionAllowed())
        std::erase(setting->Options, "low");
    return setting->Type == SettingType::Invalid ? nullptr : setting;
}

// All three conditions must hold. An empty list allows everything, and case doesn't matter:
// "android" in the document matches "Android".
bool IsMeantForHere(const Setting& setting) {
    const auto allows = [](const std::vector<std::string>& list, std::string_view value) {
        return list.empty() || IndexOfIgnoreCase(list, value) >= 0;
    };
    const auto platform = static_cast<std::size_t>(engine::Platform::Current().Is);
    return (!setting.DebugBuild || DeveloperMode::IsOn) && allows(setting.Platform, PlatformNames[platform]) &&
           allows(setting.Countries, ZimAPI::GetCountryLetterCode());
}

// Text that doesn't begin with a number gives 0, because from_chars then leaves the value as it
// was. Reading stops at the first character that doesn't fit, so "12px" gives 12.
template <class T>
T ParseNumber(std::string_view text) {
    T number{};
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

void ChangeFps(std::string_view value) {
    constexpr int Smooth = 60;
    constexpr int Sparing = 30;
    // Without a window nothing is set. Any text but "quality" means the lower rate.
    if (engine::Window* window = engine::Window::Current())
        window->FrameRate = value == "quality" ? Smooth : Sparing;
}

// A new choice turns the screen at once; the one from before is only remembered.
void ChangeOrientation(std::string_view value, bool turnsNow) {
    using Orientation = OrientationController::Orientation;
    // An unknown text means landscape.
    OrientationController::SetTargetOrientation(Utils::Extensions::ToEnum(value, Orientation::Landscape), turnsNow);
}

// The account kit speaks the same language.
void UseLocale(const std::string& locale) {
    LocalizeSystem::SetLocale(locale);
    // A locale that the kit has no value for becomes EN_US there.
    QPAccount::Instance().setLocale(Utils::Extensions::ToEnum(locale, QPLocale::EN_US));
}

void SwitchLocale(const std::string& locale) {
    // Saved here, because ChangeLocale has answered with the old locale while the question was
    // open, and ChangeValue has kept that one. It must be stored and in use before the title scene
    // loads.
    ConfigSystem::SaveValue("locale", locale);
    UseLocale(locale);
    Yaml::Util::Loader::Cached = false;  // it holds texts in the old language
    Session::MoveToTitle();
}
}

// The order matters: values can be restored only for rows that are already in the table.
void ConfigSystem::Initialize() {
    LoadFromJson();
    LoadConfigValue();
}

void ConfigSystem::LoadFromJson() {
    // Cleared before the load, so a missing document leaves an empty table instead of old rows.
    Settings.Clear();
    const auto text = engine::Assets::Load<std::string>(Document);
    if (!text)
        return engine::Log::Error(Concat("Cannot load json file - ", Document));
    const engine::JsonDocument document(*text);
    for (const auto& tab : document.Root().GetObject()) {
        // The tab is created even when none of its rows is meant for this client.
        // PushNotificationSystem relies on finding its tab here, as it doesn't create one.
        Tab& rows = Settings[tab.name.GetString()];
        for (const auto& entry : tab.value.GetObject())
            if (auto setting = ReadSetting(entry.name.GetString(), entry.value); setting && IsMeantForHere(*setting))
                rows.push_back(std::move(setting));
    }
}

void ConfigSystem::LoadConfigValue() {
    for (const auto& [name, tab] : Settings)
        for (const auto& setting : Tab(tab))
            if (const Value value = Restore(*setting); value.index() > 0)
                ChangeValue(setting->Key, value, false);
}

// What the device has kept, else the default. None for rows that keep nothing.
ConfigSystem::Value ConfigSystem::Restore(const Setting& setting) {
    constexpr int NotSaved = -1;
    const std::string key = StoreKey(setting.Key);
    switch (setting.Type) {
        case SettingType::Toggle: {
            const std::string saved = Preferences::GetString(key);
            // A stored text that is no longer offered gives way to the default.
            return setting.Contains(saved) ? saved : setting.Default;
        }
        case SettingType::TextInput:
        case SettingType::Locale:
            // The default of the row plays no part for these two.
            return Preferences::GetString(key);
        case SettingType::Slider:
            return Preferences::GetFloat(key, Preferences::Level::Device, ParseNumber<float>(setting.Default));
        case SettingType::Switch:
        case SettingType::CheckBox: {
            // The -1 tells a choice never made from one switched off, which is stored as 0. With
            // the default "true", nothing stored gives on and a stored 0 gives off.
            const int saved = Preferences::GetInt(key, Preferences::Level::Device, NotSaved);
            return saved == NotSaved ? EqualsIgnoreCase(setting.Default, "true") : saved == 1;
        }
        default:
            return {};
    }
}

ConfigSystem::Value ConfigSystem::ChangeValue(std::string_view key, const Value& value, bool save) {
    // The publisher's service keeps these.
    if (const bool* isOn = std::get_if<bool>(&value);
        isOn && PushNotificationSystem::HasInstance() && PushNotificationSystem::Instance().IsPushPolicyKey(key)) {
        // Returns before SaveValue, so a push choice goes to the service and the table but not
        // into the preferences, even with save set.
        PushNotificationSystem::Instance().SetPolicy(key, *isOn);
        SetValue(key, value);
        return value;
    }
    // Stands here and not in Apply because it needs to know whether the player has just chosen.
    // Values restored at the start come with save off and don't turn the screen.
    if (key == "orientation")
        ChangeOrientation(TextOf(value), save);
    // The table and the preferences get what Apply answers, not what was asked for. A resolution
    // text that isn't known, for example, is stored as the name of the one really set.
    const Value applied = Apply(key, value);
    SetValue(key, applied);
    if (save)
        SaveValue(key, applied);
    return applied;
}

// The type of the value picks the group of keys, so a key with a value of another type has no
// effect. Keys that aren't listed come back unchanged and are still stored, since not every
// setting needs an action here.
ConfigSystem::Value ConfigSystem::Apply(std::string_view key, const Value& value) {
    const std::string text = TextOf(value);
    if (const float* number = std::get_if<float>(&value)) {
        if (key == "sfx_volume") {
            SoundManager::SetSfxVolume(*number);
            // The volume of effects also governs the MusicManager; background music has its own
            // key.
            MusicManager::SetVolume(*number);
        } else if (key == "bgm_volume") {
            if (BgmManager::HasInstance())
                BgmManager::Instance()->SetMute(*number <= 0);
            SoundManager::SetBgmVolume(*number);
        }
    } else if (const bool* isOn = std::get_if<bool>(&value)) {
        if (key == "capture_filter")
            ScreenCapture::ApplyFilter = *isOn;
        else if (key == "show_draw_line")
            PlayerManager::ShowDrawLine = *isOn;
    } else if (key == "resolution") {
        // This and the locale are the two that may answer with something else than the given
        // value.
        return ChangeResolution(text);
    } else if (key == "locale") {
        return ChangeLocale(text);
    } else if (key == "fps") {
        ChangeFps(text);
    } else if (key == "ui_size") {
        // Text without a positive number leaves the present size as it is.
        if (const int size = ParseNumber<int>(text); size > 0)
            UIManager::SetUISize(size);
    } else if (key == "shadow") {
        PlaneShadowManager::ChangeOption(text == "low" ? ShadowOption::Simple : ShadowOption::Normal);
    } else if (key == "visual_effect") {
        Firefly::ChangeFireflyOption(text == "high");
    }
    return value;
}

// Gives the first row with this key that holds a value, or null. The table owns it, so the pointer
// is good only as long as the row stays there.
ConfigSystem::Setting* ConfigSystem::Find(std::string_view key) {
    for (const auto& [name, tab] : Settings)
        for (const auto& setting : tab)
            if (setting->Key == key && setting->HoldsValue())
                return setting.get();
    return nullptr;
}

// One key may stand in several tabs.
void ConfigSystem::SetValue(std::string_view key, const Value& value) {
    for (const auto& [name, tab] : Settings)
        for (const auto& setting : tab)
            if (setting->Key == key && setting->HoldsValue()) {
                setting->Value = value;
                // Leaves this tab alone; the outer loop goes on to the next one.
                break;
            }
}

// The type decides the kind of store and must agree with what Restore reads for the row. An empty
// value writes nothing.
void ConfigSystem::SaveValue(std::string_view key, const Value& value) {
    const std::string storeKey = StoreKey(key);
    if (const auto* text = std::get_if<std::string>(&value))
        Preferences::SetString(storeKey, *text);
    else if (const auto* number = std::get_if<float>(&value))
        Preferences::SetFloat(storeKey, *number);
    else if (const auto* isOn = std::get_if<bool>(&value))
        Preferences::SetInt(storeKey, *isOn ? 1 : 0);
}

void ConfigSystem::RefreshValue(std::string_view key) {
    // Passes a copy, because SetValue overwrites the value of this same row while ChangeValue
    // still works with its argument.
    if (const Setting* setting = Find(key); setting && setting->Value.index() > 0)
        ChangeValue(key, Value(setting->Value), false);
}

float ConfigSystem::GetVolume(std::string_view key) {
    const Setting* setting = Find(key);
    const float* volume = setting ? std::get_if<float>(&setting->Value) : nullptr;
    // Full volume when there is no such row or it holds no number, as before the table is loaded.
    return volume ? *volume : 1;
}

std::string ConfigSystem::GetPresetValue(PresetValue preset) {
    switch (preset) {
        case PresetValue::QPA:
            return DeveloperMode::IsOn ? Concat(ZimAPI::Login().QPA, " (EntityId: ", Session::PlayerId, ')')
                                       : ZimAPI::Login().QPA;
        case PresetValue::PlayerName:
            // Empty as long as there is no local player.
            return PlayerBehavior::LocalPlayer ? PlayerBehavior::LocalPlayer->PlayerName : std::string();
        case PresetValue::Facebook:
            return ZimAPI::Login().IsConnectFacebook ? "True" : "False";
        case PresetValue::GooglePlus:
            return ZimAPI::Login().IsConnectGooglePlus ? "True" : "False";
        default:
            return {};
    }
}

std::string ConfigSystem::ChangeResolution(std::string_view value) {
    static constexpr std::string_view names[] = {"high", "medium", "low"};  // in the order of the resolutions
    // The position in names is also the number of the resolution, so both orders must agree.
    // "MEDIUM" gives 1 and comes back as "medium"; an unknown text gives -1 and takes the device's
    // default, which must be one of these three.
    int step = IndexOfIgnoreCase(names, value);
    if (step < 0)
        step = static_cast<int>(DeviceInfo::DefaultResolution);
    DeviceInfo::ChangeResolution(static_cast<DeviceInfo::Resolution>(step));
    return std::string(names[step]);
}

std::string ConfigSystem::ChangeLocale(std::string_view value) {
    // Normalized before the comparison, so another spelling of the present locale doesn't bring up
    // the question.
    const std::string locale(LocalizeSystem::NormalizeLocale(value));
    const std::string current = LocalizeSystem::Locale;
    if (locale == current)
        return locale;
    // An empty current locale means that none has been set yet, as at the first start, so there is
    // nothing to ask about.
    if (Session::IsTitleScene() || current.empty()) {
        UseLocale(locale);
        return locale;
    }
    if (auto* box = UIManager::MessageBox())
        box->Show(T::_("언어 설정을 바꾸면 게임을 재시작해야 합니다.\n재시작하시겠습니까?"), [locale](bool isSure) {
            if (isSure)
                SwitchLocale(locale);
        });
    // The answer comes before the player has decided, so the old locale stays in the table. It
    // also stays when he refuses or when there is no message box.
    return current;
}
