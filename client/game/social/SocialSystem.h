#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/types/OrderedMap.h"
#include "messages/social/Social.h"
#include "social/ChatChannelInfo.h"
#include "social/ChatData.h"
#include "social/Conversation.h"
#include "social/Emotional.h"
#include "uikit/Notification.h"

namespace Messages {
struct Announce;
struct ChatLogs;
struct ExitRecipient;
struct FollowTutorialColleagues;
struct JoinRecipients;
struct PlayEmoticon;
struct SayInConversation;
struct SayInExclusiveChannel;
struct SubscriptionCount;
}
class RadiotowerConnectionHelper;

// Chat, friends and other players. What is said comes from the chat server, to which this system connects by itself;
// friends and emotions are the game server's.
//
// Its operations stand in four files: how it comes up and connects (SocialSystem.cpp), the channels (SocialChannels),
// private chats (SocialConversations) and friends, follows and blocks with the player's gestures (SocialRelations).
class SocialSystem : public GameSystem<SocialSystem> {
public:
    using ChannelType = ChatData::ChannelType;
    using ChatFilterType = ChatData::ChatFilterType;
    using ChatStruct = ChatData::ChatStruct;
    using Conversation = ChatData::Conversation;
    using ConversationPtr = std::shared_ptr<Conversation>;
    using FriendType = Shared::Player::FriendType;
    using OnSuccess = std::function<void()>;

    static constexpr std::size_t MaxChatLogCount = 200;

    SocialSystem();
    ~SocialSystem() override;

    std::string Host;  // of the chat server
    int Port = 0;
    static inline float RadiotowerReconnectDelayForDebug = 0;  // seconds that the next lost connection stays away

    bool CheckCanSay();  // else it begins to connect
    void MaybeTryReconnect();

    // What was said lately in the channels, the oldest first.
    engine::Signal<const ChatStruct&> ChatAdded;
    engine::Signal<ChatableBase&> ChatHided;  // that speaker's bubble goes away
    engine::Signal<> ChatListChanged;
    engine::Signal<> SubscriptionCountChanged;
    const std::vector<ChatStruct>& ChattingList() const { return _chattingList; }
    void AddChat(ChatStruct chat);
    void AddSystemChat(std::string_view chatText, std::string speakerName = {}, bool remainColor = false,
                       ChannelType channelType = ChannelType::System);
    void HideChat(ChatableBase& chatter) { ChatHided(chatter); }
    void RemoveChat(ChannelType type);
    std::uint32_t GetSubscriptionCount(ChannelType type) const { return _subscriptionCount.Get(type); }  // of listeners

    static ChannelType ConvertToChannelType(ChatFilterType filter, ChannelType defaultValue);
    static bool IsVisibleChat(const ChatStruct& chat, ChatFilterType filter, std::string_view filterId);
    static bool IsVisibleType(ChannelType type, ChatFilterType filter);

    // Where the player speaks.
    struct Channel {
        ChannelType Type = ChannelType::Region;
        std::string Id;  // of a conversation
    };
    const Channel& CurrentChannel() const { return _currentChannel; }
    static bool IsAllowedChannel(ChannelType type);
    void SwitchToChannel(ChannelType type) { _currentChannel = {type, {}}; }
    void SwitchToConversationChannel(std::string id) { _currentChannel = {ChannelType::Conversation, std::move(id)}; }
    void SwitchChannel(int amount);  // so many further; 0 only leaves a channel that is not allowed any more

    void Say(std::string_view message, bool isDictation);
    void QuickSay(std::string_view message, bool isDictation);  // from the HUD: at most once a second
    void Ping(ChannelType channelType, std::string regionId, const Point2& tile);

    bool IsTextEmotion(std::string_view text, ChatData::Emotion emotion) const;
    ChatData::Emotion GetTextEmotion(std::string_view text) const;  // all of them, as flags

    Logic::Social::ChatChannelInfo ChannelInfo;
    void SaveChannelInfo();
    static bool IsKindOfClanChannelFilter(ChatFilterType filter);
    bool IsClanPushEnabled(ChatFilterType filter) const;
    bool ToggleClanPush(ChatFilterType filter);

    // Private chats.
    engine::Signal<> ConversationsUpdated;
    engine::Signal<const ConversationPtr&> NewConversation;
    engine::Signal<const std::string&, const std::vector<std::string>&> RecipientsJoined;
    engine::Signal<const std::string&, const std::string&> RecipientExited;
    Logic::Notification::Container ConversationsNewCount{Logic::Notification::Type::Important,
                                                         Logic::Notification::ViewType::Count};
    const engine::OrderedMap<std::string, ConversationPtr>& Conversations() const { return _conversations; }
    ConversationPtr GetConversation(std::string_view id) const { return _conversations.Get(id); }
    void Say(const std::string& conversationId, std::string_view message, bool isDictation);
    // The callback gets a chat that there is already; a new one is told by NewConversation.
    void RequestConversation(const std::vector<std::string>& entityIds,
                             std::function<void(const ConversationPtr&)> callback);
    void InviteToConversation(const std::string& conversationId, std::vector<std::string> players);
    void ExitConversation(const std::string& conversationId);
    void AllowConversationPush(const std::string& conversationId, bool allowPush);
    void SaveConversations() const;

    // Friends, follows and blocks.
    Messages::Social Social;
    engine::Signal<> SocialUpdated;
    engine::Signal<const std::string&, bool> FollowerStatusChanged;
    engine::Signal<const std::string&, bool> FollowingStatusChanged;
    engine::Signal<const std::string&> FriendRequested;
    engine::Signal<const std::string&> FriendRequestAccepted;
    bool IsFollowing(std::string_view entityId) const;
    FriendType GetFriendly(std::string_view entityId) const;
    bool IsFriend(std::string_view entityId) const { return GetFriendly(entityId) != FriendType::Invalid; }
    bool IsFriendRequested(std::string_view entityId) const;
    bool IsSentFriendRequested(std::string_view entityId) const;
    bool IsBlocked(std::string_view entityId) const;
    void GetSocial(std::function<void(const Messages::Social&)> onSocial = {});
    void RequestFriend(const std::string& entityId, bool enable, OnSuccess onSuccess);
    void AcceptFriendRequest(const std::string& entityId, OnSuccess onSuccess);
    void RefuseFriendRequest(const std::string& entityId, OnSuccess onSuccess);
    void CancelFriendRequest(const std::string& entityId, OnSuccess onSucceeded, std::function<void()> onFailed);
    void ChangeFriendType(const std::string& entityId, FriendType friendType);
    void GetMyFriendType(const std::string& entityId, std::function<void(FriendType)> onResult);
    void Follow(const std::string& entityId, bool enable, OnSuccess onSuccess);
    void Block(const std::string& entityId, bool enable, OnSuccess onSuccess);

    // What the player shows without words.
    Logic::Social::Emotional Emotional;
    engine::Signal<const std::string&, const Logic::Social::Emoticon&> EmoticonShown;  // over that player
    engine::Signal<const std::string&> EmoticonPlayed;                                 // by the player himself
    void GetAvailableEmotions();
    void PlayEmoticon(const Logic::Social::Emoticon* emoticon);
    bool PlayMotion(const Logic::Social::Motion* motion);

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override { SaveConversations(); }

private:
    void OnStorageLoaded(const Session::Storage& storage);
    void OnMainSceneLoaded();
    void OnReady();
    void Radiotower_Connected();
    void OnAuthSuccess();

    void ListenToChannels();
    void ListenToConversations();
    void ListenToRelations();

    void ClearChats();
    void SortChattingList();
    void OnAnnounce(const Messages::Announce& announcement);
    void OnSay(const Messages::SayInExclusiveChannel& message);
    void GetLatestChatLog();
    void ReceiveChatLog(const Messages::ChatLogs& message, ChannelType type);
    void ClanChanged();
    ChannelType ChangeChannel(int amount) const;
    bool SwitchOnce(int step);
    bool CheckQuickChatEnabled(bool wantCheckOnly);
    bool IsBlockedContinuousChat(ChannelType type) const;
    void AddContinuousChatTime(ChannelType type);
    void PlayChatEmotionAnimation(std::string_view text);
    void SendChannelInfo();

    void OnConversations(const std::vector<Messages::Conversation>& list);
    void OnConversation(const Messages::Conversation& message);
    void OnSayConversation(const Messages::SayInConversation& message);
    void OnJoinRecipients(const Messages::JoinRecipients& message);
    void OnExitRecipient(const Messages::ExitRecipient& message);
    ConversationPtr KeepOrMake(const Messages::Conversation& message) const;
    void OnConversationUpdate();
    void ForgetOthersConversations();
    void LoadConversations();

    void SetSocial(const Messages::Social& social, const std::function<void()>& onSuccess = {});
    void OnTutorialColleagues(const Messages::FollowTutorialColleagues& message);
    void OnPlayEmoticon(const Messages::PlayEmoticon& message);
    void SendFavorites();

    std::unique_ptr<RadiotowerConnectionHelper> _connectionHelper;  // none until the player is on an island

    std::vector<ChatStruct> _chattingList;
    engine::OrderedMap<ChannelType, std::uint32_t> _subscriptionCount;
    engine::OrderedMap<ChannelType, bool> _clanChannelPushEnabled;
    Channel _currentChannel;
    engine::OrderedMap<std::string, std::vector<std::string>> _chatEmotionData;  // words by the name of the emotion
    std::deque<double> _currentChatTimestamps;  // of what the player said to the island
    float _quickChatEnableAt = 0;

    engine::OrderedMap<std::string, ConversationPtr> _conversations;
    std::string _conversationsPath;  // what the player has read; empty before the list has come
};
