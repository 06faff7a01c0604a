#include "accountkit/QPPush.h"

#include "accountkit/QPAccount.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"

REFLECT(OVPPushPolicy, key, enable, name)
REFLECT(OVPPushPolicies, adPolicy, nightPolicy, gamePolicies)
REFLECT(QPOptions, defaultLoginTypeList, skipPushAgree, googleSignInInsteadOfGcidLogin)

using Arguments = QPAccount::Arguments;

namespace {
constexpr engine::JsonOptions AsNamed{.Keys = engine::JsonOptions::KeyStyle::AsNamed};

QPAccount::Params Numbers(std::initializer_list<std::pair<const char*, int>> numbers) {
    QPAccount::Params params;
    for (const auto& [key, value] : numbers)
        params[key] = std::to_string(value);
    return params;
}
}

std::string QPNotificationData::ToText() const {
    QPAccount::Params params{{"notificationID", std::to_string(notificationID)}, {"message", message}, {"meta", meta}};
    params["pushType"] = std::to_string(pushType);
    params["badgeNumber"] = std::to_string(badgeNumber);
    std::string text = Arguments::Write(params);
    const std::string at = Arguments::Write(Numbers({{"year", time.year},
                                                     {"month", time.month},
                                                     {"day", time.day},
                                                     {"hour", time.hour},
                                                     {"minute", time.minute},
                                                     {"sec", time.sec}}));
    text.pop_back();
    return text + ", \"time\":" + at + "}";
}

void OVPPushPolicies::Set(std::optional<OVPPushPolicy>& policy, const char* key, bool enable) {
    if (!policy)
        policy = OVPPushPolicy{.key = key};
    policy->enable = enable;
}

void OVPPushPolicies::SetGamePolicyEnable(std::string_view key, bool enable) {
    OVPPushPolicy& policy = gamePolicies[key];
    policy.key = key;
    policy.enable = enable;
}

// What was never set is left out.
std::string OVPPushPolicies::ToString() const {
    const auto write = [](const OVPPushPolicy& policy) {
        return engine::WriteJson(OVPPushPolicy::Reflection, &policy, AsNamed);
    };
    std::string text;
    if (adPolicy)
        text += "\"adPolicy\":" + write(*adPolicy) + ", ";
    if (nightPolicy)
        text += "\"nightPolicy\":" + write(*nightPolicy) + ", ";
    std::string games;
    for (const auto& [key, policy] : gamePolicies)
        games += (games.empty() ? "" : ", ") + Arguments::Quote(key) + ":" + write(policy);
    return "{" + text + "\"gamePolicies\":{" + games + "}}";
}

std::string QPOptions::ToString() const {
    return engine::WriteJson(QPOptions::Reflection, this, AsNamed, true);
}

QPOptions QPOptions::FromJson(std::string_view json) {
    QPOptions options;
    try {
        engine::ReadJson(QPOptions::Reflection, engine::JsonDocument(json).Root(), &options, AsNamed);
    } catch (const engine::JsonError&) {
        return {};
    }
    return options;
}
