/*
 * Names for reflection the fields of the messages about following and blocking players, with
 * `Social` as the full state and the two status messages as single changes.
 */
#include "messages/social/Social.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Follow, EntityId)
REFLECT(Unfollow, EntityId)
REFLECT_EMPTY(GetSocial)
REFLECT(Social, FollowingEntityIds, FriendEntities, ReceivedFriendRequests, SentFriendRequests, BlockedEntityIds)
REFLECT(FollowerStatus, EntityId, Followed)
REFLECT(FollowingStatus, EntityId, Online)
REFLECT(FollowTutorialColleagues, Colleagues)
REFLECT(Block, EntityId)
REFLECT(Unblock, EntityId)
REFLECT_EMPTY(GetBlocklist)
REFLECT(Blocklist, EntityIds)
}
