/*
 * Gives REFLECT the fields of the messages on clan membership and roles. Those about joining or
 * leaving name a clan, those about other players name an entity, and those about roles use numeric
 * ids.
 */
#include "messages/social/ClanMembers.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(JoinClan, ClanId)
REFLECT(CancelClanJoinRequest, ClanId)
REFLECT(ClanApplyDropped, ClanId, ClanName, Expired)
REFLECT(LeaveClan, ClanId)
REFLECT(InviteToClan, EntityId)
REFLECT(KickClanMember, EntityId)
REFLECT(ApproveClanApplier, EntityId)
REFLECT(DropClanApplier, EntityId)
REFLECT_EMPTY(GetAppliers)
REFLECT(Appliers, ApplierEntityIds)
REFLECT(MemberRole, Id, Name, Grade, Permissions, UserType)
REFLECT(SetClanMemberRole, TargetId, RoleId)
REFLECT(SetMemberRoleInfo, RoleId, Info)
REFLECT(RoleOrder, RoleId, Grade)
REFLECT(SetMemberRoleGrades, RoleOrders)
REFLECT(RemoveMemberRole, RoleId, MoveToRoleId)
}
