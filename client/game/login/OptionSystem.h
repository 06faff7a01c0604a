#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

namespace Messages {
struct Options;
}

// Features and limits that the server switches while the game runs. What it has not named has the default.
class OptionSystem : public GameSystem<OptionSystem> {
public:
    static constexpr std::string_view ShopEnabledKey = "cashshop.ui_enabled";

    engine::Signal<std::string> Updated;  // with the key
    engine::Signal<> ShopEnabled;         // the switch of the shop has changed

    bool GetServerBool(std::string_view key, bool defaultValue) const;
    std::int64_t GetServerLong(std::string_view key, std::int64_t defaultValue) const;
    double GetServerDouble(std::string_view key, double defaultValue) const;

    static bool IsShopEnabled() { return Instance().GetServerBool(ShopEnabledKey, false); }
    static bool IsMarketEnabled() { return Instance().GetServerBool("market.ui_enabled", false); }
    static double GetTimezomeOffset() { return Instance().GetServerDouble("time.tz_offset", 0); }  // hours
    static int GetMarketSearchLimit();                                                             // of a page
    static std::int64_t GetClanBattleCycleDuration() { return Long("clan_battle.protection_seconds"); }
    static std::int64_t GetClanBattleCycleRepeat() { return Long("clan_battle.repeat_cycle"); }
    static bool GetBattlePvPEnabled() { return Instance().GetServerBool("battle.pvp_enabled", false); }
    static int GetAllySuggestionCoolTime() { return static_cast<int>(Long("ally.suggestion_cooltime")); }  // seconds
    static int GetAllySuggestionExpireTime() { return static_cast<int>(Long("ally.suggestion_expire_time")); }
    static int GetAllyLockedAfterBreak() { return static_cast<int>(Long("ally.locked_after_break")); }
    static int GetInventoryAccessRefreshPeriod() { return static_cast<int>(Long("inventory_access_refresh_period")); }

    void OnCreate() override;

private:
    static std::int64_t Long(std::string_view key) { return Instance().GetServerLong(key, 0); }
    void Load(const Messages::Options& options);
    void OnChanged(const std::string& key);
    void UpdateMenus();

    std::unordered_map<std::string, std::int64_t> _serverLong;
    std::unordered_map<std::string, double> _serverDouble;
    std::unordered_map<std::string, bool> _serverBool;
};
