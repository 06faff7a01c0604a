/*
 * Ties the push policies of the game to the notification kit and to their page in the settings.
 * SetYaml lays down the known pushes and builds the rows of the page; LoadPushPolicy then fetches
 * the real states, and OnPolicyLoaded writes them into both. When the player changes a box,
 * ConfigSystem asks IsPushPolicyKey and hands the value to SetPolicy. Notifications that arrive
 * during play end in ShowNotification, whichever way they came.
 */
#include "settings/PushNotificationSystem.h"

#include <rapidjson/document.h>

#include "core/Json.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "gamedata/Social.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "notices/Announcer.h"
#include "player/PlayerBehavior.h"
#include "settings/ConfigSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"

using engine::Concat;
using System::Config::Setting;
using System::Config::SettingType;

void PushNotificationSystem::OnCreate() {
    PushNotification::Instance().PolicyLoaded.Add(*this, &PushNotificationSystem::OnPolicyLoaded);
    PushNotification::Instance().Received.Add(*this, &PushNotificationSystem::ShowNotification);
    Session::MainSceneLoaded.Add(*this, &PushNotificationSystem::LoadPushPolicy);
    // Messages over the game's own connection carry JSON as text and have to be parsed first; the
    // kit hands over a parsed document.
    Connections::Frontend().On<Messages::PushFallback>(
        *this, [this](const Messages::PushFallback& message) { OnRecvNotification(message.JsonData); });
}

void PushNotificationSystem::LoadPushPolicy() {
    // Runs whenever the main scene has loaded. After one success it just reports again, without
    // asking the kit.
    if (_isPushPolicyLoaded)
        PolicyLoaded(true);
    else
        PushNotification::Instance().LoadPolicy();
}

void PushNotificationSystem::OnPolicyLoaded(const OVPPushPolicies* policies) {
    // A second answer is ignored, so it can't undo what the player has changed since the first.
    if (_isPushPolicyLoaded)
        return;
    // The flag stays off after a failure, so the next LoadPushPolicy asks again.
    if (!policies)
        return PolicyLoaded(false);
    _isPushPolicyLoaded = true;
    for (const auto& [key, policy] : policies->gamePolicies)
        if (const auto push = _pushes.find(key); push != _pushes.end())
            push->second.Enabled = policy.enable;
    // A policy that is missing from the answer counts as off.
    const auto isOn = [](const std::optional<OVPPushPolicy>& policy) { return policy && policy->enable; };
    if (ConfigSystem::Settings.Contains(SettingKey)) {
        for (const auto& setting : *ConfigSystem::Settings.Find(SettingKey)) {
            if (const auto push = _pushes.find(setting->Key); push != _pushes.end())
                setting->Value = push->second.Enabled;
            else if (setting->Key == AdNotificationKey)
                setting->Value = isOn(policies->adPolicy);
            else if (setting->Key == NightNotificationKey)
                setting->Value = isOn(policies->nightPolicy);
        }
    }
    PolicyLoaded(true);
}

bool PushNotificationSystem::IsPushPolicyKey(std::string_view key) const {
    return key == AdNotificationKey || key == NightNotificationKey || _pushes.find(key) != _pushes.end();
}

// The ad and night policies go to the kit alone, since _pushes holds just the pushes of the game.
// An unknown key is dropped.
void PushNotificationSystem::SetPolicy(std::string_view key, bool value) {
    PushNotification& kit = PushNotification::Instance();
    if (key == AdNotificationKey)
        return kit.SetAdPolicy(value);
    if (key == NightNotificationKey)
        return kit.SetNightPolicy(value);
    const auto push = _pushes.find(key);
    if (push == _pushes.end())
        return;
    kit.SetPushPolicy(key, value);
    push->second.Enabled = value;
    // A local push may already be scheduled on the device, so switching it off has to cancel it
    // too. The key is the type written as text, so "12" turns back into type 12.
    if (push->second.IsLocal && !value)
        PushNotification::CancelLocalPush(static_cast<PushNotification::Type>(Utils::Extensions::ToInt(key)));
}

// Debug passes whatever the player chose. Other types are looked up by their number as text, and
// one that isn't in the table counts as off.
bool PushNotificationSystem::IsPushEnabled(PushNotification::Type type) const {
    const auto push = _pushes.find(Concat(static_cast<int>(type)));
    return type == PushNotification::Type::Debug || (push != _pushes.end() && push->second.Enabled);
}

void PushNotificationSystem::LocalPushAfter(PushNotification::Type type, std::string_view message,
                                            std::string_view meta, int seconds) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Nothing is scheduled for a time that isn't in the future, before there is a local player, or
    // for a type that is switched off.
    if (seconds > 0 && player && IsPushEnabled(type))
        PushNotification::LocalPushAfter(
            type, L10N::T::Format("[{0}#{1:0000}] {2}", player->PlayerName, player->Freq, message), meta, seconds);
}

void PushNotificationSystem::SetYaml(std::shared_ptr<const Yaml::PushCategoryYml> categories) {
    _pushes.clear();
    for (const Yaml::PushCategory& category : categories->PushCategories)
        for (const Yaml::PushPolicy& policy : category.Policies)
            _pushes[Concat(policy.Id)] = {policy.Name, policy.IsLocal};
    InitPushConfigs(*categories);
}

// The page has a heading and a grid of boxes for each category.
void PushNotificationSystem::InitPushConfigs(const Yaml::PushCategoryYml& categories) {
    // The config document decides whether there is such a page. ConfigSystem must have loaded it
    // before, else no tab is found and no rows are made.
    ConfigSystem::Tab* tab = ConfigSystem::Settings.Find(SettingKey);
    if (!tab)
        return;
    // Emptied first, so that another call of SetYaml doesn't double the rows.
    tab->clear();
    // The returned reference stays valid while the tab grows, because the vector holds pointers
    // and the settings themselves don't move.
    const auto add = [tab](SettingType type, std::string key) -> Setting& {
        tab->push_back(std::make_shared<Setting>());
        tab->back()->Type = type;
        tab->back()->Key = std::move(key);
        return *tab->back();
    };
    // Off until OnPolicyLoaded brings the real state, while the boxes below start ticked.
    add(SettingType::Switch, std::string(AdNotificationKey)).Value = false;
    add(SettingType::Switch, std::string(NightNotificationKey)).Value = false;
    int number = 0;
    for (const Yaml::PushCategory& category : categories.PushCategories) {
        ++number;
        add(SettingType::Category, Concat("pushCategory_", number)).PrepareLabelText = category.Name;
        // The number ties the boxes to their grid: the second category gets "pushCategory_2" and
        // "pushGrid_2", and its boxes have GridNumber 2.
        add(SettingType::Grid, Concat("pushGrid_", number)).Number = number;
        for (const Yaml::PushPolicy& policy : category.Policies) {
            Setting& box = add(SettingType::CheckBox, Concat(policy.Id));
            box.PrepareLabelText = policy.Name;
            box.GridNumber = number;
            box.Value = true;
        }
    }
}

void PushNotificationSystem::OnRecvNotification(std::string_view json) {
    try {
        ShowNotification(engine::JsonDocument(json));
    } catch (const engine::JsonError&) {
        return;  // nothing that a player could read
    }
}

// Two forms travel: that of the push service, {"aps": {"alert": ...}, "m": type, "t": meta}, and the game's own,
// {"message": ..., "msgType": type, "meta": ...}.
void PushNotificationSystem::ShowNotification(const engine::JsonDocument& notification) {
    using Tree = Utils::JsonTreeExtensions;
    constexpr int SilentType = 1;
    constexpr std::string_view OfflineOnly = "offline_only";  // the player sees in the game what it tells
    constexpr float Duration = 4;
    const rapidjson::Value& root = notification.Root();
    // The member "aps" tells the two forms apart and decides which names are read below.
    const bool isFromService = root.IsObject() && root.HasMember("aps");
    const auto text =
        isFromService ? Tree::Get<std::string>(root["aps"], "alert") : Tree::Get<std::string>(root, "message");
    const char* metaKey = isFromService ? "t" : "meta";
    // The meta member must be there but may be empty: {"message": "Hi", "msgType": 2, "meta": ""}
    // is shown, and the same with msgType 1 or without "meta" is not.
    if (text.empty() || Tree::Get<int>(root, isFromService ? "m" : "msgType") == SilentType ||
        !root.HasMember(metaKey) || Tree::Get<std::string>(root, metaKey) == OfflineOnly)
        return;
    UI::Alarm::Announcer::ShowAlarm(text, "alarm_memo", Duration);
}
