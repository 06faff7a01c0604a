#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Small values that stay on the device, kept apart for each character or account where that is asked for.
class Preferences {
public:
    enum class Level { Device, Player, User };

    static std::string GetString(std::string_view key, Level level = Level::Device, std::string_view missing = {});
    static std::int32_t GetInt(std::string_view key, Level level = Level::Device, std::int32_t missing = 0);
    static float GetFloat(std::string_view key, Level level = Level::Device, float missing = 0);

    // Saved at once.
    static void SetString(std::string_view key, std::string_view value, Level level = Level::Device);
    static void SetInt(std::string_view key, std::int32_t value, Level level = Level::Device);
    static void SetFloat(std::string_view key, float value, Level level = Level::Device);

    // Whether that much time has gone by since it last said so; the first time it has.
    static bool CheckTimePassed(std::string_view key, int seconds, Level level = Level::Device);

    static std::string ToLevelKey(std::string_view key, Level level);
};

class CurrentBundleVersion {
public:
    // "1.2.0"; empty when the build has none.
    static const std::string& GetClientVersion();
};
