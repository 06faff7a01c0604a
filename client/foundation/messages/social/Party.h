#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"
#include "messages/social/Radio.h"
#include "net/Pair.h"

namespace Messages {

// How a member of the party is doing.
struct PartierStatus {
    std::string EntityId;
    std::string RegionId;
    Point2 Tile;
    engine::Vec2 Health{};  // x of y
    engine::Vec2 Energy{};  // x of y
    std::int32_t Level = 0;
    bool IsOnline = false;
    double ExpiresAt = 0;  // counts as online until then
    REFLECTED_MESSAGE(20000)
};

struct PartyInfo {
    RadioId LeaderRadioId;
    PartierStatus LeaderStatus;
    std::vector<Pair<PartierStatus, bool>> MemberStatus;  // true for those who accepted the invitation
    REFLECTED
};

struct GetParty {
    REFLECTED_MESSAGE(20001)
};

// The party as it is now. Requests about the party get no other answer.
struct Party {
    std::optional<std::string> Id;
    std::optional<PartyInfo> Info;
    REFLECTED_MESSAGE(20002)
};

struct MakeParty {
    REFLECTED_MESSAGE(20003)
};

struct InviteIntoParty {
    std::string InviteeEntityId;
    REFLECTED_MESSAGE(20004)
};

// Accepts the invitation that the player has.
struct JoinIntoParty {
    REFLECTED_MESSAGE(20006)
};

// Rejects the invitation that the player has, or takes back the one to the invitee.
struct RejectPartyInvitation {
    std::optional<std::string> InviteeEntityId;
    REFLECTED_MESSAGE(20007)
};

struct LeaveParty {
    REFLECTED_MESSAGE(20008)
};

struct KickPartyMember {
    std::string MemberEntityId;
    REFLECTED_MESSAGE(20009)
};

struct ElectPartyLeader {
    std::string MemberEntityId;
    REFLECTED_MESSAGE(20010)
};
}
