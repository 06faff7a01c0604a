/*
 * Carries the requests that move players into, out of and within a clan. An application starts
 * with JoinClan and can be cancelled, approved or dropped; ClanApplyDropped reports a failed one
 * to the player. Roles are described by MemberRole and referred to elsewhere by number.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "shared/Clan.h"

namespace Messages {

// Applies to a clan.
struct JoinClan {
    std::string ClanId;
    REFLECTED_MESSAGE(3655)
};

struct CancelClanJoinRequest {
    std::string ClanId;
    REFLECTED_MESSAGE(1923487521)
};

// The player's application was refused, or nobody answered it in time.
struct ClanApplyDropped {
    std::string ClanId;
    std::string ClanName;
    // Tells the two cases apart: true if time ran out.
    bool Expired = false;
    REFLECTED_MESSAGE(98274512)
};

struct LeaveClan {
    std::string ClanId;
    REFLECTED_MESSAGE(3652)
};

struct InviteToClan {
    std::string EntityId;
    REFLECTED_MESSAGE(3660)
};

struct KickClanMember {
    std::string EntityId;
    REFLECTED_MESSAGE(3661)
};

struct ApproveClanApplier {
    std::string EntityId;
    REFLECTED_MESSAGE(3657)
};

struct DropClanApplier {
    std::string EntityId;
    REFLECTED_MESSAGE(3659)
};

// Nobody sends or handles these two.

struct GetAppliers {
    REFLECTED_MESSAGE(3682)
};

struct Appliers {
    std::vector<std::string> ApplierEntityIds;
    REFLECTED
};

struct MemberRole {
    std::int32_t Id = 0;
    // Optional, so a missing name differs from an empty one.
    std::optional<std::string> Name;
    std::int32_t Grade = 0;  // the role's place in their order
    Shared::Clan::Permissions Permissions = Shared::Clan::Permissions::None;
    Shared::Clan::UserType UserType = Shared::Clan::UserType::Invalid;
    REFLECTED
};

struct SetClanMemberRole {
    std::string TargetId;
    std::int32_t RoleId = 0;
    REFLECTED_MESSAGE(3662)
};

struct SetMemberRoleInfo {
    std::int32_t RoleId = 0;
    // Has an Id and a Grade of its own; nothing in the type makes that Id agree with RoleId.
    MemberRole Info;
    REFLECTED_MESSAGE(3681)
};

struct RoleOrder {
    std::int32_t RoleId = 0;
    std::int32_t Grade = 0;
    REFLECTED
};

struct SetMemberRoleGrades {
    // A list, so that several grades change in one message: swapping two roles takes two entries.
    std::vector<RoleOrder> RoleOrders;
    REFLECTED_MESSAGE(792252)
};

// Removes a role and gives its members another one.
struct RemoveMemberRole {
    std::int32_t RoleId = 0;
    std::int32_t MoveToRoleId = 0;
    REFLECTED_MESSAGE(792253)
};
}
