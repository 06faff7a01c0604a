#pragma once

#include <map>
#include <string>
#include <string_view>

#include "accountkit/PushNotification.h"
#include "core/GameSystem.h"
#include "engine/events/Signal.h"

namespace engine {
class JsonDocument;
}
namespace Yaml {
struct PushCategoryYml;
}

// One kind of notification that the player can switch off.
struct PushNotificationData {
    std::string Name;
    bool IsLocal = false;  // raised by the device itself
    bool Enabled = true;
};

// Notifications that reach the player outside the game: which kinds there are, which of them he wants, and the page of
// the settings where he chooses. What arrives while he plays is shown as an alarm.
class PushNotificationSystem : public GameSystem<PushNotificationSystem> {
public:
    static constexpr std::string_view SettingKey = "pushNotification";  // the tab of the settings
    static constexpr std::string_view AdNotificationKey = "adNotification";
    static constexpr std::string_view NightNotificationKey = "nightNotification";

    engine::Signal<bool> PolicyLoaded;  // what the player wants is known, or could not be had

    void LoadPushPolicy();
    bool IsPushPolicyLoaded() const { return _isPushPolicyLoaded; }
    bool IsPushPolicyKey(std::string_view key) const;
    void SetPolicy(std::string_view key, bool value);

    // The device tells it after so many seconds, also when the game isn't running. A later call of that type replaces
    // the earlier one once that is cancelled.
    void LocalPushAfter(PushNotification::Type type, std::string_view message, std::string_view meta, int seconds);
    bool IsPushEnabled(PushNotification::Type type) const;

    void SetYaml(std::shared_ptr<const Yaml::PushCategoryYml> categories);
    void OnRecvNotification(std::string_view json);  // as the game server passes it on

    void OnCreate() override;

private:
    static void ShowNotification(const engine::JsonDocument& notification);
    void InitPushConfigs(const Yaml::PushCategoryYml& categories);
    void OnPolicyLoaded(const OVPPushPolicies* policies);

    std::map<std::string, PushNotificationData, std::less<>> _pushes;  // by the number of their kind
    bool _isPushPolicyLoaded = false;
};
