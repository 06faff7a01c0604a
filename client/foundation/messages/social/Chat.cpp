/*
 * Gives REFLECT the field names of the chat login and channel messages.
 */
#include "messages/social/Chat.h"

#include "net/WireTypes.h"

namespace Messages {

// SessionToken is the one field here that is listed with a mark, Secret.
REFLECT(Tune, EntityId, (SessionToken, Secret), SyncedAt)
REFLECT(SayInExclusiveChannel, Message, ChannelType)
REFLECT(GetLatestChatLog, ChannelType, Offset, Limit)
REFLECT(ChatLogs, Logs)
REFLECT(SubscriptionCount, ChannelType, Count)
REFLECT_EMPTY(GetClanNotificationEnabled)
REFLECT(ToggleClanNotification, ChannelNotificationsEnabled)
REFLECT_EMPTY(ResubscribeClanChannel)
REFLECT(ResubscribePartyChannel, PartyId)
}
