/*
 * Connects the game with the push functions of QPAccount: it registers for pushes, keeps the
 * player's policies and schedules local notifications. LoadPolicy asks for the policies, and
 * OnResult stores the answer and reports it through PolicyLoaded. The setters then change that
 * copy and send it whole through Save; while no policies are held they do nothing.
 */
#include "accountkit/PushNotification.h"

#include <rapidjson/document.h>

#include "core/StringExtensions.h"
#include "engine/assets/Assets.h"
#include "engine/types/Json.h"

PushNotification& PushNotification::Instance() {
    static PushNotification instance;
    return instance;
}

void PushNotification::PushInit() {
    const auto sender = engine::Assets::Load<std::string>("push_sender");
    QPAccount::Instance().pushInit(this, nullptr, false, sender ? Utils::Extensions::Trim(*sender) : "");
}

void PushNotification::LoadPolicy() {
    // Calls during a running request share its answer.
    if (_isLoadingPolicy)
        return;
    if (!QPAccount::Instance().HasKit()) {
        // Without the kit, PolicyLoaded runs within this call and gets empty policies, not null.
        _currentPolicies.emplace();
        return PolicyLoaded(&*_currentPolicies);
    }
    // Set before the request: if the answer came within the call, setting it afterwards would
    // block each later load.
    _isLoadingPolicy = true;
    QPAccount::Instance().GetPushPolicy(this);
}

void PushNotification::OnResult(const QPResult& result) {
    // This object is also handed to pushInit and SetPushPolicy; only the answer to the policy
    // request matters here.
    if (result.requestTag != QPRequestTypeTag::QPRequestTypeGetPushPolicy)
        return;
    _isLoadingPolicy = false;
    _currentPolicies.reset();
    const rapidjson::Value& root = result.resultJson.Root();
    if (result.errorCode == 0 && root.IsObject() && root.HasMember("result") && root["result"].IsObject() &&
        root["result"].HasMember("policies")) {
        try {
            // Read into a local first, so that an answer broken halfway leaves no half-filled
            // policies.
            OVPPushPolicies policies;
            engine::ReadJson(OVPPushPolicies::Reflection, root["result"]["policies"], &policies,
                             {.Keys = engine::JsonOptions::KeyStyle::AsNamed});
            _currentPolicies = std::move(policies);
        } catch (const engine::JsonError&) {
            _currentPolicies.reset();  // as good as no answer
        }
    }
    // Null tells that loading failed; the former policies are gone by then.
    PolicyLoaded(_currentPolicies ? &*_currentPolicies : nullptr);
}

void PushNotification::SetAdPolicy(bool enable) {
    // A policy never set is not the same as one that is off, so switching it off is still sent.
    if (!_currentPolicies || (_currentPolicies->adPolicy && _currentPolicies->adPolicy->enable == enable))
        return;
    _currentPolicies->SetEnableAdPolicy(enable);
    Save();
}

void PushNotification::SetNightPolicy(bool enable) {
    if (!_currentPolicies || (_currentPolicies->nightPolicy && _currentPolicies->nightPolicy->enable == enable))
        return;
    _currentPolicies->SetEnableNightPolicy(enable);
    Save();
}

// A kind that the kit doesn't know yet is new to it, and kept like the others.
void PushNotification::SetPushPolicy(std::string_view key, bool enable) {
    if (!_currentPolicies)
        return;
    if (const OVPPushPolicy* known = _currentPolicies->GetGamePolicy(key); known && known->enable == enable)
        return;
    _currentPolicies->SetGamePolicyEnable(key, enable);
    Save();
}

void PushNotification::Save() {
    // The setters make sure that there are policies before they come here; an empty optional must
    // not be dereferenced.
    QPAccount::Instance().SetPushPolicy(*_currentPolicies, this);
}

QPNotificationTime PushNotification::SplitDelay(int seconds) {
    // Months count 30 days and years 12 such months, thus 360 days, so the parts add up to the
    // delay exactly. 100000 seconds become 1 day, 3 hours, 46 minutes and 40 seconds.
    constexpr int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Month = 30 * Day, Year = 12 * Month;
    return {.year = seconds / Year,
            .month = seconds / Month % 12,
            .day = seconds / Day % 30,
            .hour = seconds / Hour % 24,
            .minute = seconds / Minute % 60,
            .sec = seconds % 60};
}

void PushNotification::LocalPushNow(Type type, std::string_view message, std::string_view meta) {
    // The type serves as the id by which CancelLocalPush later names the notification.
    QPAccount::Instance().dispatchLocalPush({.notificationID = static_cast<int>(type),
                                             .message = std::string(message),
                                             .meta = std::string(meta),
                                             .pushType = QPNotificationData::LOCAL_PUSH_TYPE_NOW});
}

void PushNotification::LocalPushAfter(Type type, std::string_view message, std::string_view meta, int seconds) {
    QPAccount::Instance().dispatchLocalPush({.notificationID = static_cast<int>(type),
                                             .message = std::string(message),
                                             .meta = std::string(meta),
                                             .time = SplitDelay(seconds),
                                             .pushType = QPNotificationData::LOCAL_PUSH_TYPE_AFTER});
}

void PushNotification::CancelLocalPush(Type type) {
    QPAccount::Instance().cancelLocalPush(static_cast<int>(type));
}

void PushNotification::CancelAllLocalPush() {
    QPAccount::Instance().cancelAllLocalPush();
}
