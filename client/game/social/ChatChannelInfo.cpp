/*
 * Keeps one list of hidden ids, in which names of channels and ids of conversations stand side by
 * side. The overloads turn a type, a filter or a conversation into such a string and ask the list.
 * A toggle marks the list as changed until TakeChanged is called; the list is stored as a JSON
 * array of strings.
 */
#include "social/ChatChannelInfo.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/Json.h"
#include "social/Conversation.h"
#include "social/SocialSystem.h"

using ChatData::ChannelType;

namespace Logic::Social {
namespace {

std::string_view NameOf(ChannelType type) {
    return Utils::Enums<ChannelType>::NameOf(type);
}

std::string_view NameOf(ChatData::ChatFilterType filter) {
    // A filter without a channel of its own goes by the name of Invalid.
    return NameOf(SocialSystem::ConvertToChannelType(filter, ChannelType::Invalid));
}
}

bool ChatChannelInfo::IsHidden(std::string_view channelId) const {
    return std::ranges::count(_hiddenChannelIds, channelId) > 0;
}

bool ChatChannelInfo::IsHidden(ChannelType type) const {
    return IsHidden(NameOf(type));
}

bool ChatChannelInfo::IsHidden(ChatData::ChatFilterType filter) const {
    return IsHidden(NameOf(filter));
}

bool ChatChannelInfo::IsHidden(const ChatData::Conversation& conversation) const {
    return IsHidden(conversation.Id);
}

bool ChatChannelInfo::IsHideable(ChannelType type) {
    // ToggleHide doesn't ask this, so the caller has to.
    return type != ChannelType::System && type != ChannelType::Invalid;
}

bool ChatChannelInfo::ToggleHide(std::string_view channelId) {
    // Hiding and showing both alter the list, so either is worth saving.
    _changed = true;
    if (std::erase(_hiddenChannelIds, channelId) > 0)
        return false;
    _hiddenChannelIds.emplace_back(channelId);
    return true;
}

bool ChatChannelInfo::ToggleHide(ChatData::ChatFilterType filter) {
    return ToggleHide(NameOf(filter));
}

bool ChatChannelInfo::ToggleHide(const ChatData::Conversation& conversation) {
    return ToggleHide(conversation.Id);
}

void ChatChannelInfo::LoadStorage(const Session::Storage& storage) {
    // Emptied first, so that ids of an earlier load don't linger when nothing is stored.
    _hiddenChannelIds.clear();
    _changed = false;
    if (const auto* saved = storage.Find(StorageKey))
        _hiddenChannelIds =
            Utils::Json::Read<std::vector<std::string>>({reinterpret_cast<const char*>(saved->data()), saved->size()});
}

std::vector<std::uint8_t> ChatChannelInfo::ToBytes() const {
    const std::string json = Utils::Json::Write(_hiddenChannelIds);
    return {json.begin(), json.end()};
}

void ChatChannelInfo::RemoveUnusedConversations(const std::vector<std::string>& conversationIds) {
    std::erase_if(_hiddenChannelIds, [&](const std::string& id) {
        // Names of channels aren't among the conversations and would be dropped without the second
        // test.
        return std::ranges::count(conversationIds, id) == 0 &&
               std::ranges::none_of(Utils::Enums<ChannelType>::All(),
                                    [&](ChannelType type) { return NameOf(type) == id; });
    });
}
}
