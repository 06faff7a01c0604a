#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Session.h"
#include "social/ChatData.h"

namespace ChatData {
class Conversation;
}

namespace Logic::Social {

// Which channels and conversations the player does not want to see in the line of the HUD. His account remembers them.
class ChatChannelInfo {
public:
    static constexpr const char* StorageKey = "ChatChannelHide";

    bool IsHidden(std::string_view channelId) const;  // a conversation, or the name of a channel
    bool IsHidden(ChatData::ChannelType type) const;
    bool IsHidden(ChatData::ChatFilterType filter) const;
    bool IsHidden(const ChatData::Conversation& conversation) const;
    static bool IsHideable(ChatData::ChannelType type);

    // These answer whether it is hidden now.
    bool ToggleHide(std::string_view channelId);
    bool ToggleHide(ChatData::ChatFilterType filter);
    bool ToggleHide(const ChatData::Conversation& conversation);

    void LoadStorage(const Session::Storage& storage);
    bool TakeChanged() { return std::exchange(_changed, false); }
    std::vector<std::uint8_t> ToBytes() const;
    void RemoveUnusedConversations(const std::vector<std::string>& conversationIds);

private:
    std::vector<std::string> _hiddenChannelIds;
    bool _changed = false;  // since it was loaded or saved
};
}
