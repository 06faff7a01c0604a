/*
 * Reads and writes small settings under keys that may carry the id of the player or account, and
 * finds the version of the client. The getters and setters pass through ToLevelKey and Store, so
 * the ids in Session must be set before a level other than Device is used. CheckTimePassed builds
 * on the string functions.
 */
#include "core/Preferences.h"

#include <algorithm>
#include <charconv>

#include "core/Session.h"
#include "core/Times.h"
#include "engine/app/Services.h"
#include "engine/assets/Assets.h"
#include "engine/settings/Settings.h"
#include "engine/text/Concat.h"

namespace {
engine::Settings& Store() {
    return *engine::Services::Current().Settings;
}
}

std::string Preferences::ToLevelKey(std::string_view key, Level level) {
    switch (level) {
        case Level::Player:
            // The id is read at each call: "volume" for player 7 becomes "volume_7", and another
            // player finds a value of their own.
            return engine::Concat(key, '_', Session::PlayerId);
        case Level::User:
            return engine::Concat(key, '_', Session::AccountId);
        case Level::Device:
            break;
    }
    return std::string(key);
}

std::string Preferences::GetString(std::string_view key, Level level, std::string_view missing) {
    return Store().GetString(ToLevelKey(key, level), missing);
}
std::int32_t Preferences::GetInt(std::string_view key, Level level, std::int32_t missing) {
    return Store().GetInt(ToLevelKey(key, level), missing);
}
float Preferences::GetFloat(std::string_view key, Level level, float missing) {
    return Store().GetFloat(ToLevelKey(key, level), missing);
}
void Preferences::SetString(std::string_view key, std::string_view value, Level level) {
    Store().SetString(ToLevelKey(key, level), value);
    Store().Save();
}
void Preferences::SetInt(std::string_view key, std::int32_t value, Level level) {
    Store().SetInt(ToLevelKey(key, level), value);
    Store().Save();
}
void Preferences::SetFloat(std::string_view key, float value, Level level) {
    Store().SetFloat(ToLevelKey(key, level), value);
    Store().Save();
}

// Moments are kept in steps of 100 nanoseconds since the year 1601.
bool Preferences::CheckTimePassed(std::string_view key, int seconds, Level level) {
    constexpr std::int64_t StepsOfSecond = 10'000'000, SecondsBefore1970 = 11'644'473'600;
    const auto now = static_cast<std::int64_t>((Times::UnixTime() + SecondsBefore1970) * StepsOfSecond);
    // Kept as text because the number is far too large for GetInt.
    const std::string before = GetString(key, level);
    std::int64_t last = 0;
    // Missing or unreadable text leaves `last` at 0, which is so long ago that the time has
    // passed.
    std::from_chars(before.data(), before.data() + before.size(), last);
    if (now - last < seconds * StepsOfSecond)
        return false;
    // Written only on success, so asking too early doesn't prolong the wait.
    SetString(key, engine::Concat(now), level);
    return true;
}

const std::string& CurrentBundleVersion::GetClientVersion() {
    static std::string version;
    // Only a version that was found is remembered; until then each call looks for the asset again.
    if (!version.empty())
        return version;
    if (const auto text = engine::Assets::Load<std::string>("client_version")) {
        const std::size_t begin = text->find_first_not_of(" \t\r\n");
        if (begin != std::string::npos)
            version = text->substr(begin, text->find_last_not_of(" \t\r\n") + 1 - begin);
        // "1.2" has one dot and becomes "1.2.0".
        if (std::count(version.begin(), version.end(), '.') < 2)
            version += ".0";
    }
    return version;
}
