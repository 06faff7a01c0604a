/*
 * Gives REFLECT the fields of the friend messages. Nearly all carry just the other player's
 * EntityId; FriendType carries only the grade, without saying whose it is.
 */
#include "messages/social/Friends.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(RequestFriend, EntityId)
REFLECT(AcceptFriendRequest, EntityId)
REFLECT(RefuseFriendRequest, EntityId)
REFLECT(RemoveFriend, EntityId)
REFLECT(FriendRequested, EntityId)
REFLECT(FriendRequestAccepted, EntityId)
REFLECT(CancelFriendRequest, EntityId)
REFLECT(SetFriendType, EntityId, Type)
REFLECT(GetMyFriendType, EntityId)
REFLECT(FriendType, _FriendType)
}
