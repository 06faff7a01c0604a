#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/social/Radio.h"
#include "shared/Chat.h"

namespace Messages {

// Logs in to the chat server, which answers with the player's `Conversations`.
struct Tune {
    std::string EntityId;
    std::string SessionToken;
    double SyncedAt = 0;
    REFLECTED_MESSAGE(2400)
};

// A line said in a channel, by the player or by others.
struct SayInExclusiveChannel {
    Message_ Message;
    Shared::Chat::ChannelType ChannelType = Shared::Chat::ChannelType::Invalid;
    REFLECTED_MESSAGE(2408)
};

struct GetLatestChatLog {
    Shared::Chat::ChannelType ChannelType = Shared::Chat::ChannelType::Invalid;
    std::optional<std::uint8_t> Offset;
    std::optional<std::uint8_t> Limit;
    REFLECTED_MESSAGE(25)
};

// What was said in a channel lately. Only the request tells which channel.
struct ChatLogs {
    std::vector<Message_> Logs;
    REFLECTED_MESSAGE(27)
};

// How many players listen to a channel.
struct SubscriptionCount {
    Shared::Chat::ChannelType ChannelType = Shared::Chat::ChannelType::Invalid;
    std::uint32_t Count = 0;
    REFLECTED_MESSAGE(2080)
};

struct GetClanNotificationEnabled {
    REFLECTED_MESSAGE(4027)
};

// Which clan channels may send push notifications. Always travels whole, to the server and back.
struct ToggleClanNotification {
    engine::OrderedMap<Shared::Chat::ChannelType, bool> ChannelNotificationsEnabled;
    REFLECTED_MESSAGE(4025)
};

// Moves the player to the channel of the clan that the player is in now.
struct ResubscribeClanChannel {
    REFLECTED_MESSAGE(24)
};

// Nobody sends or handles it.
struct ResubscribePartyChannel {
    std::optional<std::string> PartyId;
    REFLECTED_MESSAGE(28)
};
}
