#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/DateTime.h"
#include "engine/objects/Ref.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

// The server clusters that the player can choose from, and his account on each. Every cluster has its own gateway,
// characters and islands.
class Clusters : public engine::Referable {
public:
    static constexpr std::string_view FallbackLocale = "en_US";
    using Texts = engine::OrderedMap<std::string, std::string>;  // by locale

    struct Cluster {
        Texts Names;
        std::string GatewayUrlRoot;
        std::string HardCap;  // what those read who wait for a place; empty to count them

        std::string GetName(std::string_view locale) const;
        static const Cluster Null;
        REFLECTED
    };

    // Announces that the servers rest for a while.
    struct Maintenance {
        Texts _names;
        std::string _utcStart, _utcEnd;  // "2026/05/03 04:00"

        std::string GetName(std::string_view locale) const;
        std::string GetPeriodText() const;  // in the player's time; empty when it is not known
        REFLECTED
    };

    // A page outside the game.
    struct Urls {
        Texts Titles;
        std::string IconKey;
        std::string UrlLink;

        std::string GetTitle(std::string_view locale) const;
        REFLECTED
    };

    // A character of the account.
    struct PlayerInfo {
        int PlayerLevel = 0;
        double DisconnectedAt = 0;  // when he was played last
        std::string PlayerName;
        std::string PlayerEntityId;
        std::optional<double> DeletesAt;  // by the game server's clock

        bool IsSoftDeleted() const { return DeletesAt.has_value(); }
        std::string GetPlayerInfoText() const;
        REFLECTED
    };

    // A character and the slot that he has. No id means none was chosen, an empty one a character yet to be made.
    using Choice = std::pair<std::optional<std::string>, int>;

    struct AccountDocument {  // as gateways send it
        std::vector<PlayerInfo> Players;
        int MaxPlayerSlotCount = 0;
        int PlayerSlotCount = 0;
        REFLECTED
    };
    struct Account : AccountDocument {
        Choice GetRecommendedPlayer();  // the chosen one, else who was played last
        void ApplyRecommendedPlayer(Choice choice) { _recommendedPlayerIdCache = std::move(choice); }
        std::optional<std::string> GetPlayerInfoText(std::string_view entityId) const;

    private:
        Choice _recommendedPlayerIdCache;
    };
    using OnAccount = std::function<void(Account*)>;  // null when it could not be had

    // Replaces the list; a text that is none leaves it as it was.
    void LoadFromJson(std::string_view text);
    int Count() const { return static_cast<int>(_clusters.size()); }
    const Cluster& GetCluster(std::string_view key) const;
    std::vector<std::string> GetClusterKeys() const;
    std::string GetRecommendableCluster() const;  // any one; empty when none can be entered

    std::vector<const Urls*> GetOutlinks() const;
    std::string GetMaintenanceText() const;

    // At once when it is known, else as soon as the gateway answers. Both end with the one who asks.
    void GetOrRequestAccounts(const std::string& key, engine::Referable& owner, OnAccount callback);
    static void RequestAccounts(std::string_view gatewayUrlRoot, engine::Referable& owner,
                                std::function<void(std::optional<Account>)> callback);
    Account* GetAccount(std::string_view key);
    int GetPlayerCount(std::string_view key);  // -1 while it is not known
    void Clear() { _clusterToAccount.Clear(); }

private:
    engine::OrderedMap<std::string, Cluster> _clusters;
    engine::OrderedMap<std::string, Urls> _urls;
    engine::OrderedMap<std::string, std::vector<std::string>> _urlLinks;  // by locale
    std::optional<Maintenance> _maintenance;
    engine::OrderedMap<std::string, Account> _clusterToAccount;
};
