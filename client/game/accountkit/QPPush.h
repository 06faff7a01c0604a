#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "accountkit/QPEnums.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

// A notification that the device shows by itself, also while the game does not run.
struct QPNotificationTime {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, sec = 0;
};
struct QPNotificationData {
    static constexpr int LOCAL_PUSH_TYPE_ON = 0;     // at that time
    static constexpr int LOCAL_PUSH_TYPE_AFTER = 1;  // after as long
    static constexpr int LOCAL_PUSH_TYPE_NOW = 2;

    int notificationID = 0;  // also cancels it
    std::string message;
    std::string meta;
    QPNotificationTime time;
    int pushType = LOCAL_PUSH_TYPE_ON;
    int badgeNumber = 0;

    std::string ToText() const;
};

// Which notifications the player wants.
struct OVPPushPolicy {
    std::string key;
    bool enable = false;
    std::string name;
    REFLECTED
};
class OVPPushPolicies {
public:
    static constexpr const char* AD_PUSH_KEY = "1";
    static constexpr const char* NIGHT_PUSH_KEY = "2";

    std::optional<OVPPushPolicy> adPolicy;     // absent until it is set or read
    std::optional<OVPPushPolicy> nightPolicy;  // likewise
    engine::OrderedMap<std::string, OVPPushPolicy> gamePolicies;

    void SetEnableAdPolicy(bool enable) { Set(adPolicy, AD_PUSH_KEY, enable); }
    void SetEnableNightPolicy(bool enable) { Set(nightPolicy, NIGHT_PUSH_KEY, enable); }
    const OVPPushPolicy* GetGamePolicy(std::string_view key) const { return gamePolicies.Find(key); }
    void SetGamePolicyEnable(std::string_view key, bool enable);

    std::string ToString() const;
    REFLECTED

private:
    static void Set(std::optional<OVPPushPolicy>& policy, const char* key, bool enable);
};

// How the kit signs players in.
struct QPOptions {
    static constexpr int NOT_INITIALIZED = -1, OFF = 0, ON = 1;

    std::vector<int> defaultLoginTypeList;  // offered first, see QPLoginType
    int skipPushAgree = NOT_INITIALIZED;
    int googleSignInInsteadOfGcidLogin = NOT_INITIALIZED;

    bool isSkipPushAgree() const { return skipPushAgree == ON; }
    void setSkipPushAgree(bool skip) { skipPushAgree = skip ? ON : OFF; }
    bool isGoogleSignInInsteadOfGcidLogin() const { return googleSignInInsteadOfGcidLogin == ON; }
    void setGoogleSignInInsteadOfGcidLogin(bool enable) { googleSignInInsteadOfGcidLogin = enable ? ON : OFF; }

    std::string ToString() const;
    static QPOptions FromJson(std::string_view json);  // nothing is set when it can't be read
    REFLECTED
};
