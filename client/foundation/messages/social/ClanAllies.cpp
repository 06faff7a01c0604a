/*
 * Gives REFLECT the fields of the alliance messages; each suggestion or answer names just the
 * other clan.
 */
#include "messages/social/ClanAllies.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(AllySlot, ClanId, IsAlly, AllySince, State, StateExpiresAt)
REFLECT_EMPTY(GetAllySlots)
REFLECT(AllySlots, Slots)
REFLECT(SuggestAlly, ClanId)
REFLECT(SuggestBreak, ClanId)
REFLECT(AcceptSuggestion, ClanId)
REFLECT(RefuseSuggestion, ClanId)
REFLECT(BreakAlly, ClanId)
}
