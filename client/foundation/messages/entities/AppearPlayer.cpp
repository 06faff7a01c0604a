/*
 * Names the fields of a player's tribe membership and of the player's appearance, which contains
 * it.
 */
#include "messages/entities/AppearPlayer.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Member, EntityId, ClanId, ClanName, RoleId, ApplyingClanId)
REFLECT(AppearPlayer, EntityId, EntityType, Name, Freq, Level, Title, Member, Display, Move, Survival, Musician)
}
