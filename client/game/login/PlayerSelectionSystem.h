#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "login/Clusters.h"

// The characters of the account, and the change between them. Players may leave one for another, make a new one in a
// free slot, and delete one, which takes some days.
class PlayerSelectionSystem : public GameSystem<PlayerSelectionSystem> {
public:
    using PlayerInfo = Clusters::PlayerInfo;
    static inline int PlayerSlotIndex = 0;  // of the character that the player has chosen

    engine::Signal<const std::vector<PlayerInfo>&> AccountsUpdated;

    int EmptySlotCount = 0;
    int LockedSlotCount = 0;  // that the account could still get
    int PlayerSlotCount = 0;  // that it has
    bool PlayerSlotExceeded = false;
    int PlayersCount() const { return static_cast<int>(_players.size()); }

    // Asks the gateway anew; `ended` hears whether it answered.
    void UpdateAccounts(std::function<void(bool isDone)> ended = {});
    const PlayerInfo* FindPlayerInfo(std::string_view entityId) const;
    int IndexOf(std::string_view entityId) const;  // -1 for nobody

    // Both lead over the title into the world.
    void ChangePlayer(const std::string& playerEntityId);
    void CreateNewPlayer(bool skipPrologue);

    using OnAnswer = std::function<void(bool isAccepted)>;
    void RequestDeletePlayer(const PlayerInfo& player, OnAnswer answer);
    void RequestCancelDeletion(const PlayerInfo& player, OnAnswer answer);

    static std::vector<std::pair<std::string, std::string>> BuildSessionHeader(const std::string& sessionToken);

private:
    void Ask(const std::string& entityId, bool isDeletion, OnAnswer answer);

    std::vector<PlayerInfo> _players;  // as the gateway orders them
};
