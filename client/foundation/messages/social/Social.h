#pragma once

#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Player.h"

namespace Messages {

struct Follow {
    std::string EntityId;
    REFLECTED_MESSAGE(2401)
};

struct Unfollow {
    std::string EntityId;
    REFLECTED_MESSAGE(2410)
};

struct GetSocial {
    REFLECTED_MESSAGE(2402)
};

// Everyone whom the player follows, befriends or blocks, and the open requests to be friends.
struct Social {
    std::vector<std::string> FollowingEntityIds;
    engine::OrderedMap<std::string, Shared::Player::FriendType> FriendEntities;
    std::vector<std::string> ReceivedFriendRequests;
    std::vector<std::string> SentFriendRequests;
    std::vector<std::string> BlockedEntityIds;
    REFLECTED_MESSAGE(2403)
};

// Another player began or ceased to follow the local one.
struct FollowerStatus {
    std::string EntityId;
    bool Followed = false;
    REFLECTED_MESSAGE(2406)
};

// A followed player came online or went.
struct FollowingStatus {
    std::string EntityId;
    bool Online = false;
    REFLECTED_MESSAGE(2407)
};

// The players who built the raft together with the local one, to be followed from now on.
struct FollowTutorialColleagues {
    std::vector<std::string> Colleagues;
    REFLECTED_MESSAGE(2419)
};

struct Block {
    std::string EntityId;
    REFLECTED_MESSAGE(4016)
};

struct Unblock {
    std::string EntityId;
    REFLECTED_MESSAGE(4017)
};

// Nobody sends this or its answer: `Social` tells who is blocked.
struct GetBlocklist {
    REFLECTED_MESSAGE(4018)
};

struct Blocklist {
    std::vector<std::string> EntityIds;
    REFLECTED_MESSAGE(4019)
};
}
