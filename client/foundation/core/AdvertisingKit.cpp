/*
 * Passes calls on to the one kit held in theKit and does nothing while there is none. Every call
 * goes through Tell, which keeps a failing kit from disturbing the caller. The two tracking calls
 * also go through TellOnce, which leaves a mark in Preferences so that an account reports an event
 * once. Calls made before UseKit are not kept for later.
 */
#include "core/AdvertisingKit.h"

#include <algorithm>
#include <utility>

#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/log/Guarded.h"
#include "engine/text/Concat.h"

using engine::Concat;

namespace {
std::unique_ptr<IAdvertisingKit> theKit;

template <class Call>
bool Tell(Call call) {
    return theKit && engine::Guarded("An advertising kit failed", [&] { call(*theKit); });
}

// What did not arrive is told again the next time.
template <class Call>
void TellOnce(const std::string& key, Call call) {
    // The mark is written only after Tell succeeds, so a missing or failing kit leaves the event
    // open for another try.
    if (Preferences::GetInt(key) != 1 && Tell(call))
        Preferences::SetInt(key, 1);
}
}

void AdvertisingKit::UseKit(std::unique_ptr<IAdvertisingKit> kit) {
    theKit = std::move(kit);
}

void AdvertisingKit::SetUserId(std::string_view accountId) {
    Tell([&](IAdvertisingKit& kit) { kit.SetUserId(accountId); });
}

void AdvertisingKit::SetUserCohortVariable(CohortType type, std::string_view value) {
    Tell([&](IAdvertisingKit& kit) { kit.SetUserCohortVariable(static_cast<int>(type), value); });
}

void AdvertisingKit::CreatePlacement(std::string_view name) {
    Tell([&](IAdvertisingKit& kit) { kit.CreatePlacement(name); });
}

void AdvertisingKit::TrackEvent(std::string_view category, std::string_view name, std::int64_t value) {
    // The value is not part of the key: a second call with the same account, category and name but
    // another value is not sent.
    TellOnce(Concat(Session::AccountId, ':', category, '.', name),
             [&](IAdvertisingKit& kit) { kit.TrackEvent(category, name, Session::AccountId, value); });
}

void AdvertisingKit::TrackingEvent(std::string_view name) {
    TellOnce(Concat(Session::AccountId, ".OVAds.", name), [&](IAdvertisingKit& kit) { kit.TrackingEvent(name); });
}

bool AdvertisingKit::RaiseEventWithGuide(std::string_view guideEvent) {
    static constexpr std::pair<std::string_view, std::string_view> GuideIdsToTokens[] = {
        {"begin_cpr", "03. Tutorial Start"},
        {"delay_for_welcome_to_safe", "04. Tutorial Complete"},
        {"k_explain_risky", "06. Enter Unstable Islands"},
        {"explain_urban", "07. Enter Civilized Islands"},
    };
    const auto* found = std::ranges::find(GuideIdsToTokens, guideEvent, [](const auto& pair) { return pair.first; });
    if (found == std::end(GuideIdsToTokens))
        return false;
    TrackingEvent(found->second);
    // True means only that the step is in the table, even if TrackingEvent had nothing left to
    // send.
    return true;
}
