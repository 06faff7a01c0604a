#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "messages/social/Radio.h"

namespace Messages {

// A private chat of two or more players, the local one among them.
struct Conversation {
    std::string Id;
    std::vector<Message_> Messages;
    std::vector<std::string> EntityIds;
    bool Notification = false;
    REFLECTED_MESSAGE(2412)
};

struct Conversations {
    std::vector<Conversation> _Conversations;
    REFLECTED_MESSAGE(2405)
};

// A line said in a conversation, by the player or by others.
struct SayInConversation {
    Message_ Message;
    std::string ConversationId;
    REFLECTED_MESSAGE(2409)
};

// Without a conversation's id this opens a new one.
struct InviteToConversation {
    std::optional<std::string> ConversationId;
    std::vector<std::string> RecipientEntityIds;
    REFLECTED_MESSAGE(2411)
};

struct ExitConversation {
    std::string ConversationId;
    REFLECTED_MESSAGE(4010)
};

struct ToggleConversationNotification {
    std::string ConversationId;
    bool Enabled = false;
    REFLECTED_MESSAGE(4011)
};

// Nobody sends or handles this and its answer.
struct GetRecipients {
    std::string ConversationId;
    REFLECTED_MESSAGE(4012)
};

struct Recipients {
    std::string ConversationId;
    std::vector<std::string> EntityIds;
    REFLECTED_MESSAGE(4013)
};

struct JoinRecipients {
    std::string ConversationId;
    std::vector<std::string> EntityIds;
    REFLECTED_MESSAGE(4014)
};

struct ExitRecipient {
    std::string ConversationId;
    std::string EntityId;
    REFLECTED_MESSAGE(4015)
};
}
