/*
 * Gives REFLECT the fields of the private chat messages. A conversation's id ties them together;
 * it is optional only in InviteToConversation, which can be sent before there is one.
 */
#include "messages/social/Conversation.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Conversation, Id, Messages, EntityIds, Notification)
REFLECT(Conversations, _Conversations)
REFLECT(SayInConversation, Message, ConversationId)
REFLECT(InviteToConversation, ConversationId, RecipientEntityIds)
REFLECT(ExitConversation, ConversationId)
REFLECT(ToggleConversationNotification, ConversationId, Enabled)
REFLECT(GetRecipients, ConversationId)
REFLECT(Recipients, ConversationId, EntityIds)
REFLECT(JoinRecipients, ConversationId, EntityIds)
REFLECT(ExitRecipient, ConversationId, EntityId)
}
