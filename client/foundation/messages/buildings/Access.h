#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Estate.h"
#include "shared/Player.h"

namespace Messages {

// What others may do on an estate. Clan members are told apart by their role's id.
struct AccessRights {
    Shared::Estate::AccessRights ForOthers = Shared::Estate::AccessRights::None;
    std::optional<engine::OrderedMap<Shared::Player::FriendType, Shared::Estate::AccessRights>> ForFriends;
    std::optional<engine::OrderedMap<std::int32_t, Shared::Estate::AccessRights>> ForClanMembers;
    REFLECTED
};

// How many items others may take out of a building, and how many each player has taken up to some server time.
struct InventoryAccess {
    std::int32_t Others = 0;
    std::optional<engine::OrderedMap<Shared::Player::FriendType, std::int32_t>> Friends;
    std::optional<engine::OrderedMap<std::int32_t, std::int32_t>> ClanMembers;
    std::optional<engine::OrderedMap<std::string, std::int32_t>> TakenCounts;
    std::optional<double> TakenCountsValidUntil;
    REFLECTED
};

// Who may use a building.
struct ArtifactAccess {
    bool Others = false;
    std::optional<engine::OrderedMap<Shared::Player::FriendType, bool>> Friends;
    std::optional<engine::OrderedMap<std::int32_t, bool>> ClanMembers;
    std::optional<Messages::InventoryAccess> InventoryAccess;
    REFLECTED
};

struct SetArtifactAccess {
    std::string EntityId;
    Point2 Tile;
    ArtifactAccess Access;
    REFLECTED_MESSAGE(987123450)
};
}
