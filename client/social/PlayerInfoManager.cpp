#include "social/PlayerInfoManager.h"

#include "player/PlayerInfo.h"

// The gateway's service for players is still to come.
void PlayerInfoManager::RequestPlayerInfo(std::string_view, std::function<void(const Player::PlayerInfo&)> response) {
    response({});
}
