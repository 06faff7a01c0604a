// Private chats of two or more players.
#include <algorithm>

#include "core/Files.h"
#include "core/Json.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"
#include "messages/social/Conversation.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "social/SocialMessages.h"
#include "social/SocialSystem.h"

namespace {

// The part of a chat that is kept on the device. CustomName stays empty when the player has given
// no name of his own.
struct ConversationJson {
    double ReadAt = 0;
    std::optional<std::string> CustomName;
    REFLECTED
};
// The quoted names are the keys in the saved file; changing them would cut the player off from
// what he has saved.
REFLECT(ConversationJson, (ReadAt, "ReadAt"), (CustomName, "CustomName"))

using ConversationsJson = engine::OrderedMap<std::string, ConversationJson>;
}

void SocialSystem::ListenToConversations() {
    auto& radiotower = Connections::Radiotower();
    radiotower.On<Messages::SayInConversation>(*this, &SocialSystem::OnSayConversation);
    radiotower.On<Messages::Conversation>(*this, &SocialSystem::OnConversation);
    radiotower.On<Messages::JoinRecipients>(*this, &SocialSystem::OnJoinRecipients);
    radiotower.On<Messages::ExitRecipient>(*this, &SocialSystem::OnExitRecipient);
}

// Nothing is added to the conversation here; lines get into it through OnSayConversation.
void SocialSystem::Say(const std::string& conversationId, std::string_view message, bool isDictation) {
    if (message.empty() || !CheckCanSay())
        return;
    Connections::Radiotower()
        .Send(Messages::SayInConversation{MakeRadioMessage(message, isDictation), conversationId})
        .On<Messages::OK>([](const Messages::OK&) {});
}

// The callback runs only for a chat with one player that is already known, and at once, before the
// server answers. A new chat makes itself known through NewConversation when OnConversation
// receives it.
void SocialSystem::RequestConversation(const std::vector<std::string>& entityIds,
                                       std::function<void(const ConversationPtr&)> callback) {
    if (entityIds.empty())
        return;
    Messages::InviteToConversation invitation{.ConversationId = {}, .RecipientEntityIds = entityIds};
    if (entityIds.size() == 1) {
        const auto known = std::ranges::find_if(
            _conversations, [&](const auto& entry) { return entry.second->RepresentId() == entityIds.front(); });
        if (known != _conversations.end()) {
            // The known id goes into the invitation, so that it names the existing chat instead of
            // leaving the id empty. It is copied before the callback runs, which may change the
            // conversations.
            invitation.ConversationId = known->first;
            if (callback)
                callback(ConversationPtr(known->second));
        }
    }
    Connections::Radiotower().Send(invitation).On<Messages::OK>(*this, [this](const Messages::OK&) {
        OnConversationUpdate();
    });
}

// The list of recipients stays as it is until the server reports them to OnJoinRecipients.
void SocialSystem::InviteToConversation(const std::string& conversationId, std::vector<std::string> players) {
    Connections::Radiotower().Send(Messages::InviteToConversation{conversationId, std::move(players)});
}

// The chat goes at once, without waiting for a reply. Saving comes after the removal, so that its
// read mark and name leave the file as well.
void SocialSystem::ExitConversation(const std::string& conversationId) {
    Connections::Radiotower().Send(Messages::ExitConversation{conversationId});
    _conversations.Remove(conversationId);
    OnConversationUpdate();
    SaveConversations();
}

void SocialSystem::AllowConversationPush(const std::string& conversationId, bool allowPush) {
    if (const ConversationPtr conversation = GetConversation(conversationId))
        conversation->PushEnabled = allowPush;
    Connections::Radiotower().Send(Messages::ToggleConversationNotification{conversationId, allowPush});
}

// The list is complete: a chat that is missing from it is dropped.
void SocialSystem::OnConversations(const std::vector<Messages::Conversation>& list) {
    std::vector<std::string> ids;
    decltype(_conversations) conversations;
    for (const Messages::Conversation& conversation : list) {
        conversations[conversation.Id] = KeepOrMake(conversation);
        ids.push_back(conversation.Id);
    }
    // Replaced only after the loop, since KeepOrMake looks for known chats in the old map.
    _conversations = std::move(conversations);
    ChannelInfo.RemoveUnusedConversations(ids);
    // Needs the new map in place, because saved values are given only to chats that
    // GetConversation finds. The counts follow, as they depend on the read marks loaded here.
    LoadConversations();
    for (const auto& [id, conversation] : _conversations)
        conversation->UpdateNewCount();
    OnConversationUpdate();
}

// Windows hold on to a conversation while the connection comes and goes.
SocialSystem::ConversationPtr SocialSystem::KeepOrMake(const Messages::Conversation& message) const {
    const ConversationPtr known = GetConversation(message.Id);
    if (!known)
        return std::make_shared<Conversation>(message);
    known->Set(message);
    known->UpdateNewCount();
    return known;
}

// The chat is in the map before NewConversation goes out, so listeners can look it up by its id.
void SocialSystem::OnConversation(const Messages::Conversation& message) {
    const ConversationPtr conversation = KeepOrMake(message);
    _conversations[message.Id] = conversation;
    NewConversation(conversation);
    OnConversationUpdate();
}

void SocialSystem::OnSayConversation(const Messages::SayInConversation& message) {
    ConversationPtr conversation = GetConversation(message.ConversationId);
    // A line can come before its conversation does. The chat is then made from the id and the
    // speaker, and a later OnConversation fills in this same object through KeepOrMake.
    if (!conversation) {
        conversation = std::make_shared<Conversation>(message.ConversationId, message.Message.EntityId);
        _conversations[message.ConversationId] = conversation;
        OnConversationUpdate();
    }
    conversation->AddMessage({message.Message, ChannelType::Conversation});
}

void SocialSystem::OnJoinRecipients(const Messages::JoinRecipients& message) {
    const ConversationPtr conversation = GetConversation(message.ConversationId);
    if (!conversation)
        return;
    conversation->AddEntityIds(message.EntityIds);
    RecipientsJoined(conversation->Id, message.EntityIds);
}

void SocialSystem::OnExitRecipient(const Messages::ExitRecipient& message) {
    const ConversationPtr conversation = GetConversation(message.ConversationId);
    if (!conversation)
        return;
    // The player's own exit ends a chat of two; in other cases only the one who left is taken out.
    // The pointer held here keeps the conversation alive after the removal, as its id is still
    // needed below.
    if (conversation->IsIndividual() && message.EntityId == Session::PlayerId)
        _conversations.Remove(conversation->Id);
    else
        conversation->RemoveEntityId(message.EntityId);
    OnConversationUpdate();
    SaveConversations();
    RecipientExited(conversation->Id, message.EntityId);
}

// The sum is built anew each time, so chats that have gone no longer count. Whoever changes the
// set of conversations has to call this.
void SocialSystem::OnConversationUpdate() {
    ConversationsNewCount.ClearChild();
    for (const auto& [id, conversation] : _conversations)
        ConversationsNewCount.AddChild(conversation->Notification);
    ConversationsUpdated();
}

// What the player has read, and his own names for chats, stay on the device.

static std::string ConversationsPath() {
    // The id in the path gives each player on a device a file of his own.
    return engine::Concat("Players/", Session::PlayerId, "/Conversations.txt");
}

// When the same player comes back, his chats stay and windows keep their objects. For another
// player the empty path also stops SaveConversations until his own file has been loaded.
void SocialSystem::ForgetOthersConversations() {
    if (_conversationsPath == ConversationsPath())
        return;
    _conversations.Clear();
    _conversationsPath.clear();
}

void SocialSystem::LoadConversations() {
    // Set even if there is no file yet, as this is what lets SaveConversations write the first
    // one.
    _conversationsPath = ConversationsPath();
    const auto file = Utils::Files::GetFileStream(_conversationsPath);
    if (!file)
        return;
    const std::string json(std::istreambuf_iterator<char>(*file), {});
    // Entries for chats that are not known now are passed over, and the next save leaves them out.
    for (const auto& [id, saved] : Utils::Json::Read<ConversationsJson>(json))
        if (const ConversationPtr conversation = GetConversation(id)) {
            // The later mark wins: with 120 in memory and 100 in the file, 120 stays and nothing
            // already read becomes new again. A name in memory likewise goes before the saved one.
            conversation->ReadAt = std::max(conversation->ReadAt, saved.ReadAt);
            if (conversation->CustomName.empty())
                conversation->CustomName = saved.CustomName.value_or("");
        }
}

// Writes the whole file from the current conversations. If it cannot be opened, the values stay in
// memory only.
void SocialSystem::SaveConversations() const {
    if (_conversationsPath.empty())  // nothing has been loaded that could have changed
        return;
    ConversationsJson saved;
    for (const auto& [id, conversation] : _conversations) {
        const std::string& name = conversation->CustomName;
        saved[id] = {conversation->ReadAt, name.empty() ? std::nullopt : std::optional(name)};
    }
    if (const auto file = Utils::Files::GetFileStream(_conversationsPath, Utils::Files::Mode::Create))
        *file << Utils::Json::Write(saved);
}
