#pragma once

#include <string>

#include "engine/types/Reflected.h"
#include "shared/Player.h"

namespace Messages {

// Asks another player to be a friend. `Social` answers this and the other requests about friends.
struct RequestFriend {
    std::string EntityId;
    REFLECTED_MESSAGE(1451212)
};

struct AcceptFriendRequest {
    std::string EntityId;
    REFLECTED_MESSAGE(1451215)
};

struct RefuseFriendRequest {
    std::string EntityId;
    REFLECTED_MESSAGE(1451216)
};

struct RemoveFriend {
    std::string EntityId;
    REFLECTED_MESSAGE(1451217)
};

// Another player asks to be a friend.
struct FriendRequested {
    std::string EntityId;
    REFLECTED_MESSAGE(1451218)
};

struct FriendRequestAccepted {
    std::string EntityId;
    REFLECTED_MESSAGE(1451219)
};

struct CancelFriendRequest {
    std::string EntityId;
    REFLECTED_MESSAGE(1451220)
};

struct SetFriendType {
    std::string EntityId;
    Shared::Player::FriendType Type = Shared::Player::FriendType::Invalid;
    REFLECTED_MESSAGE(908134)
};

// Asks how another player grades the local one.
struct GetMyFriendType {
    std::string EntityId;
    REFLECTED_MESSAGE(78209743)
};

struct FriendType {
    Shared::Player::FriendType _FriendType = Shared::Player::FriendType::Invalid;
    REFLECTED_MESSAGE(78209744)
};
}
