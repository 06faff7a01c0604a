#pragma once

#include <functional>
#include <string_view>

namespace Player {
struct PlayerInfo;
}

// Knows other players, and the own one as others see it.
class PlayerInfoManager {
public:
    // `response` hears of the player, who is not valid when nobody knows that id.
    static void RequestPlayerInfo(std::string_view entityId, std::function<void(const Player::PlayerInfo&)> response);
};
