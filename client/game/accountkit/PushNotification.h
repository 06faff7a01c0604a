#pragma once

#include <optional>
#include <string_view>

#include "accountkit/QPAccount.h"
#include "engine/events/Signal.h"

// What the game asks the publisher's account kit about notifications: to receive them, which ones the player wants, and
// to show some at a later time. It lives as long as the program.
class PushNotification : public IQPListener, public IQPRecvNotificationListener {
public:
    // Also the number of the device's own notifications.
    enum class Type {
        Unknown = -1,
        Debug = 0,
        HealthRecovered = 86,
        FatigueRecovered = 87,
        SkillCategoryResearch = 90
    };

    static PushNotification& Instance();

    engine::Signal<const OVPPushPolicies*> PolicyLoaded;   // null when they can't be had
    engine::Signal<const engine::JsonDocument&> Received;  // while the game runs

    void PushInit();  // from now on the device gets them

    void LoadPolicy();

    // Dropped until the policies are known.
    void SetAdPolicy(bool enable);
    void SetNightPolicy(bool enable);
    void SetPushPolicy(std::string_view key, bool enable);

    static void LocalPushNow(Type type, std::string_view message, std::string_view meta);
    static void LocalPushAfter(Type type, std::string_view message, std::string_view meta, int seconds);
    static void CancelLocalPush(Type type);
    static void CancelAllLocalPush();
    static QPNotificationTime SplitDelay(int seconds);  // in months of 30 days

    void OnResult(const QPResult& result) override;
    void OnRecvNotification(const engine::JsonDocument& notification) override { Received(notification); }

private:
    void Save();

    bool _isLoadingPolicy = false;
    std::optional<OVPPushPolicies> _currentPolicies;
};
