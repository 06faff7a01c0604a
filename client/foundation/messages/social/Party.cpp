/*
 * Names for reflection the fields of the party requests and of `Party`, the state that answers
 * them.
 */
#include "messages/social/Party.h"

#include "net/WireTypes.h"

namespace Messages {

// A member renamed in the header must be renamed in its list here too; types without fields take
// `REFLECT_EMPTY`.
REFLECT(PartierStatus, EntityId, RegionId, Tile, Health, Energy, Level, IsOnline, ExpiresAt)
REFLECT(PartyInfo, LeaderRadioId, LeaderStatus, MemberStatus)
REFLECT_EMPTY(GetParty)
REFLECT(Party, Id, Info)
REFLECT_EMPTY(MakeParty)
REFLECT(InviteIntoParty, InviteeEntityId)
REFLECT_EMPTY(JoinIntoParty)
REFLECT(RejectPartyInvitation, InviteeEntityId)
REFLECT_EMPTY(LeaveParty)
REFLECT(KickPartyMember, MemberEntityId)
REFLECT(ElectPartyLeader, MemberEntityId)
}
