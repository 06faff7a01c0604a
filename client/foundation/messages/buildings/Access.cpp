/*
 * Lists the fields that say who may enter, use or empty what on an estate, for the reflection.
 */
#include "messages/buildings/Access.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(AccessRights, ForOthers, ForFriends, ForClanMembers)
REFLECT(InventoryAccess, Others, Friends, ClanMembers, TakenCounts, TakenCountsValidUntil)
REFLECT(ArtifactAccess, Others, Friends, ClanMembers, InventoryAccess)
REFLECT(SetArtifactAccess, EntityId, Tile, Access)
}
