#pragma once

#include <optional>
#include <string>

#include "core/Gauge.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "player/PlayerInfo.h"

namespace Messages {
struct PartierStatus;
}
class PlayerBehavior;

namespace Logic::Party {

// Somebody in the player's party, or invited into it. While he is in view, his avatar tells how he is.
class Member : public engine::Referable {
public:
    Member(const Messages::PartierStatus& status, bool isLeader, bool isAccepted);
    ~Member();

    engine::Signal<const Player::PlayerInfo&> PlayerInfoUpdated;

    const std::string EntityId;
    const bool IsLeader;
    const bool IsAccepted;  // he has taken the invitation
    std::string RegionId;
    std::string RegionName;  // empty until it is known
    Point2 Tile;
    std::optional<Player::PlayerInfo> PlayerInfo;  // none until it arrives

    float Life() const;  // 0 to 1
    float Stamina() const;
    bool IsOffline() const;

    void SetStatus(const Messages::PartierStatus& status);
    void SetPlayer(PlayerBehavior* player);

private:
    void OnPlayerInfo(const Player::PlayerInfo& info);

    float _life = 0;
    float _stamina = 0;
    double _expiresAt = 0;  // server time until which he counts as online
    engine::Ref<PlayerBehavior> _player;
};
}
