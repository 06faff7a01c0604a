// The channels: what is said in them, and where the player speaks.
#include <algorithm>

#include "clans/ClanSystem.h"
#include "core/Enums.h"
#include "core/KUtility.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/text/Concat.h"
#include "engine/ui/text/Markup.h"
#include "items/InventorySystem.h"
#include "messages/items/ItemLoss.h"
#include "messages/social/Chat.h"
#include "messages/world/Notice.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "social/PartySystem.h"
#include "social/SocialMessages.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UILabelStyleTable.h"
#include "ui/UIManager.h"

using ChatData::Emotion;
using L10N::T;

namespace {

using ChannelType = SocialSystem::ChannelType;

// In the order in which the player steps through them.
constexpr ChannelType Channels[] = {ChannelType::Region, ChannelType::Clan, ChannelType::ClanWar, ChannelType::Party,
                                    ChannelType::Conversation};

// Keeps the order of Channels. Region and Conversation pass in any case, so the list has at least
// two entries and ChangeChannel can divide by its size.
std::vector<ChannelType> AllowedChannels() {
    std::vector<ChannelType> allowed;
    std::ranges::copy_if(Channels, std::back_inserter(allowed), SocialSystem::IsAllowedChannel);
    return allowed;
}

// The server's clock rather than the device's, so that lines stamped here sort properly among
// those that the server sends.
double Now() {
    return Connections::Frontend().GetPredictedServerTime();
}
}

// Markup goes first and styles are stripped from what remains. Talk and dictation carry the same
// plain text and differ only in the type of the body.
Messages::Message_ MakeRadioMessage(std::string_view text, bool isDictation) {
    const std::string plain = UILabelStyleTable::Instance().StripStyle(engine::ui::StripMarkup(text));
    Messages::Message_ message{.EntityId = Session::PlayerId, .Time = Now()};
    if (isDictation)
        message.Body = Messages::RadioDictation{plain};
    else
        message.Body = Messages::RadioTalk{plain};
    return message;
}

void SocialSystem::ListenToChannels() {
    auto& radiotower = Connections::Radiotower();
    radiotower.On<Messages::SayInExclusiveChannel>(*this, &SocialSystem::OnSay);
    // The count is stored before the signal goes out, so listeners already read the new one.
    radiotower.On<Messages::SubscriptionCount>(*this, [this](const Messages::SubscriptionCount& message) {
        _subscriptionCount[message.ChannelType] = message.Count;
        SubscriptionCountChanged();
    });
    Connections::Frontend().On<Messages::Announce>(*this, &SocialSystem::OnAnnounce);
}

// An announcement goes both into the log, as a system line, and onto the screen.
void SocialSystem::OnAnnounce(const Messages::Announce& announcement) {
    constexpr float ShownFor = 4;
    ChatStruct chat;
    chat.EntityId = ChatStruct::SystemId;
    chat.Type = ChannelType::System;
    chat.Name = T::_("[ffbf00]시스템[-]");
    chat.Body = Messages::RadioNotice{announcement.Text};
    AddChat(std::move(chat));
    UIManager::SystemMsg(announcement.Text, ShownFor);
}

// The log.

void SocialSystem::AddChat(ChatStruct chat) {
    // A line without a body has nothing to show: it is neither logged nor signalled.
    if (std::holds_alternative<std::monostate>(chat.Body))
        return;
    if (chat.Time <= 0)
        chat.Time = Now();
    // A volatile line is only signalled. It doesn't enter the log, so it is gone once the
    // listeners have dealt with it.
    if (!chat.IsVolatile) {
        _chattingList.push_back(chat);
        // The list was sorted before this line came, so its front is the oldest. Erasing has to
        // come before the new sort, which may put a late line with an old time in front.
        if (_chattingList.size() > MaxChatLogCount)
            _chattingList.erase(_chattingList.begin());
        SortChattingList();
    }
    ChatAdded(chat);
}

// The channel type decides under which filter the line shows up, so a system line can appear among
// those of the region, as the warning in Say does.
void SocialSystem::AddSystemChat(std::string_view chatText, std::string speakerName, bool remainColor,
                                 ChannelType channelType) {
    ChatStruct chat;
    chat.EntityId = ChatStruct::SystemId;
    chat.Type = channelType;
    chat.Name = std::move(speakerName);
    chat.Body = Messages::RadioTalk{remainColor ? engine::Concat("[c]", chatText, "[/c]") : std::string(chatText)};
    AddChat(std::move(chat));
}

// Listeners are told only if a line has really gone.
void SocialSystem::RemoveChat(ChannelType type) {
    if (std::erase_if(_chattingList, [type](const ChatStruct& chat) { return chat.Type == type; }) > 0)
        ChatListChanged();
}

// System lines survive. Private chats go only if they belong to another player than the present
// one, which ForgetOthersConversations decides.
void SocialSystem::ClearChats() {
    std::erase_if(_chattingList, [](const ChatStruct& chat) { return chat.Type != ChannelType::System; });
    ForgetOthersConversations();
    _subscriptionCount.Clear();
}

// The sort is stable: two lines with the same time stay in the order in which they came.
void SocialSystem::SortChattingList() {
    std::ranges::stable_sort(_chattingList, {}, &ChatStruct::Time);
}

// A notice in a channel is shown on the screen as well as logged; other lines go to the log alone.
void SocialSystem::OnSay(const Messages::SayInExclusiveChannel& message) {
    ChatStruct chat(message.Message, message.ChannelType);
    if (const auto* notice = chat.As<Messages::RadioNotice>())
        UIManager::SystemMsg(notice->Text, 3);
    AddChat(std::move(chat));
}

// Each channel is asked separately and its type travels with the handler, so the replies may come
// in any order. Private chats are not part of this.
void SocialSystem::GetLatestChatLog() {
    for (const ChannelType type : {ChannelType::Region, ChannelType::Clan, ChannelType::ClanWar, ChannelType::Party})
        Connections::Radiotower()
            .Ask(Messages::GetLatestChatLog{.ChannelType = type})
            .On<Messages::ChatLogs>(*this,
                                    [this, type](const Messages::ChatLogs& reply) { ReceiveChatLog(reply, type); });
}

// A line can have come by itself before the log that holds it.
void SocialSystem::ReceiveChatLog(const Messages::ChatLogs& message, ChannelType type) {
    // A line is known by channel, time and speaker together. The check runs against the growing
    // list, so a line that stands twice in one log is also added once.
    const auto isKnown = [&](const Messages::Message_& line) {
        return std::ranges::any_of(_chattingList, [&](const ChatStruct& chat) {
            return chat.Type == type && chat.Time == line.Time && chat.EntityId == line.EntityId;
        });
    };
    for (const Messages::Message_& line : message.Logs)
        if (!isKnown(line))
            _chattingList.emplace_back(line, type);
    // The log's lines are appended behind newer ones, so the order has to be restored before
    // anybody reads the list. Listeners get one signal for the whole log, not a ChatAdded for each
    // line.
    SortChattingList();
    ChatListChanged();
}

// All stands for no single channel, so the caller says what such a filter turns into.
ChannelType SocialSystem::ConvertToChannelType(ChatFilterType filter, ChannelType defaultValue) {
    switch (filter) {
        case ChatFilterType::Region:
            return ChannelType::Region;
        case ChatFilterType::Clan:
            return ChannelType::Clan;
        case ChatFilterType::System:
            return ChannelType::System;
        case ChatFilterType::ClanWar:
            return ChannelType::ClanWar;
        case ChatFilterType::Party:
            return ChannelType::Party;
        default:
            return defaultValue;
    }
}

// Invalid as the default keeps a filter without a channel of its own from matching lines of the
// real channels.
bool SocialSystem::IsVisibleType(ChannelType type, ChatFilterType filter) {
    return filter == ChatFilterType::All || type == ConvertToChannelType(filter, ChannelType::Invalid);
}

// An empty filterId lets every speaker through.
bool SocialSystem::IsVisibleChat(const ChatStruct& chat, ChatFilterType filter, std::string_view filterId) {
    return IsVisibleType(chat.Type, filter) && (filterId.empty() || chat.EntityId == filterId);
}

// Where the player speaks.

bool SocialSystem::IsAllowedChannel(ChannelType type) {
    switch (type) {
        case ChannelType::Clan:
        case ChannelType::ClanWar:
            return ClanSystem::Instance().HasClan();
        case ChannelType::Party:
            return Logic::PartySystem::Instance().IsAcceptedInParty();
        default:
            return type != ChannelType::Invalid;
    }
}

// Wraps around at both ends. Adding count keeps a step back from going negative, as % keeps the
// sign: with four channels, -1 from index 0 gives (-1 + 4 + 0) % 4 = 3, the last. A channel that
// is no longer allowed counts as index -1, so a step forward leads to the first. A longer way back
// can still turn out negative and then ends at Region.
ChannelType SocialSystem::ChangeChannel(int amount) const {
    const std::vector<ChannelType> allowed = AllowedChannels();
    const int count = static_cast<int>(allowed.size());
    const auto place = std::ranges::find(allowed, _currentChannel.Type);
    const int index = place == allowed.end() ? -1 : static_cast<int>(place - allowed.begin());
    const int next = (amount + count + index) % count;
    return next < 0 ? ChannelType::Region : allowed[static_cast<std::size_t>(next)];
}

// One step through the channels and, among them, through the private chats. False when there is nowhere to go on from.
bool SocialSystem::SwitchOnce(int step) {
    // Step 0 stays where it is if it can. Leaving the private chats needs a direction, though,
    // since ChangeChannel(0) would stay on Conversation; it then goes forward.
    const int onward = step == 0 ? 1 : step;
    if (_currentChannel.Type == ChannelType::Invalid) {
        SwitchToChannel(ChannelType::Region);
        return false;
    }
    if (_currentChannel.Type != ChannelType::Conversation) {
        SwitchToChannel(ChangeChannel(step));
        if (_currentChannel.Type != ChannelType::Conversation)
            return true;
        // Without private chats the channel is passed over in the same direction: forward from
        // Party leads on to Region, back from Region to the last allowed channel before
        // Conversation.
        if (_conversations.empty()) {
            SwitchToChannel(ChangeChannel(onward));
            return true;
        }
    }
    std::vector<std::string> ids;
    for (const auto& [id, conversation] : _conversations)
        ids.push_back(id);
    const auto place = std::ranges::find(ids, _currentChannel.Id);
    // The current chat is not in the list, for instance because it has been left. Going forward
    // starts at the first chat, going back or standing still at the last.
    if (place == ids.end() && !ids.empty()) {
        _currentChannel.Id = step < 1 ? ids.back() : ids.front();
        return true;
    }
    // Past either end the way leads out to the neighbouring channel: with three chats, a step
    // forward from index 2 gives 3 and so leaves. With no chats at all every step leaves, because
    // next cannot be below a size of 0.
    const std::ptrdiff_t next = place - ids.begin() + step;
    if (next >= 0 && next < std::ssize(ids))
        _currentChannel.Id = ids[static_cast<std::size_t>(next)];
    else
        SwitchToChannel(ChangeChannel(onward));
    return true;
}

// Cuts the amount into single steps, as each may cross from channels into private chats or back;
// -2 becomes two steps of -1.
void SocialSystem::SwitchChannel(int amount) {
    const int step = amount == 0 ? 0 : amount > 0 ? 1 : -1;
    // An amount of 0 still runs once, which moves the player off a channel that he may no longer
    // use.
    do {
        if (!SwitchOnce(step))
            return;
        amount -= step;
    } while (amount != 0);
}

void SocialSystem::Say(std::string_view message, bool isDictation) {
    if (message.empty())
        return;
    const bool isPrivate = _currentChannel.Type == ChannelType::Conversation;
    // Private lines take the other overload and so are not counted against the limit on lines.
    if (isPrivate && !_currentChannel.Id.empty())
        return Say(std::string(_currentChannel.Id), message, isDictation);
    // Falls back to Region when the channel is closed to the player or no private chat is chosen.
    // Somebody who has left his clan while on its channel speaks to the region.
    const ChannelType target =
        !isPrivate && IsAllowedChannel(_currentChannel.Type) ? _currentChannel.Type : ChannelType::Region;
    // A refused line is counted too, which is what makes the wait longer.
    if (IsBlockedContinuousChat(target)) {
        AddContinuousChatTime(target);
        return AddSystemChat(T::_("너무 많은 메시지를 보내 잠시 입력이 제한됩니다."), std::string(T::_("시스템")), true,
                             target);
    }
    // The gesture comes before the check, so the avatar moves even if CheckCanSay then holds the
    // line back.
    PlayChatEmotionAnimation(message);
    if (!CheckCanSay())
        return;
    Connections::Radiotower()
        .Send(Messages::SayInExclusiveChannel{MakeRadioMessage(message, isDictation), target})
        .On<Messages::OK>([](const Messages::OK&) {});
    // Only now, so that a line held back by CheckCanSay does not use up one of the five.
    AddContinuousChatTime(target);
}

// The limit of one quick line a second holds for the channels, not for private chats. The turn is
// used up even if Say then refuses the line.
void SocialSystem::QuickSay(std::string_view message, bool isDictation) {
    if (message.empty())
        return;
    if (_currentChannel.Type == ChannelType::Conversation)
        Say(_currentChannel.Id, message, isDictation);
    else if (CheckQuickChatEnabled(false))
        Say(message, isDictation);
}

// With wantCheckOnly the turn is left untouched. PlayEmoticon relies on that: it asks first, and
// QuickSay takes the turn afterwards.
bool SocialSystem::CheckQuickChatEnabled(bool wantCheckOnly) {
    if (engine::Time::Now < _quickChatEnableAt)
        return false;
    if (!wantCheckOnly)
        _quickChatEnableAt = engine::Time::Now + 1;
    return true;
}

// Goes to the channel given, not to the one the player speaks in, and doesn't count against the
// limit on lines.
void SocialSystem::Ping(ChannelType channelType, std::string regionId, const Point2& tile) {
    if (!CheckCanSay())
        return;
    const Messages::RadioPin pin{.RegionId = std::move(regionId), .RegionName = {}, .Tile = tile};
    Connections::Radiotower()
        .Send(Messages::SayInExclusiveChannel{{.EntityId = Session::PlayerId, .Time = Now(), .Body = pin}, channelType})
        .On<Messages::OK>([](const Messages::OK&) {});
}

// Five lines in five seconds are as many as the island wants to hear of one player. Whoever goes on trying waits
// longer.
bool SocialSystem::IsBlockedContinuousChat(ChannelType type) const {
    constexpr std::size_t CheckCurrentChatCount = 5;
    constexpr double CheckCurrentChatSeconds = 5;
    // Lines at 10, 11, 12, 13 and 14 seconds block the region up to and including 15. A try at
    // 14.5 pushes out the 10, so the front is 11 and the block lasts until 16.
    return type == ChannelType::Region && _currentChatTimestamps.size() >= CheckCurrentChatCount &&
           Now() <= _currentChatTimestamps.front() + CheckCurrentChatSeconds;
}

void SocialSystem::AddContinuousChatTime(ChannelType type) {
    constexpr std::size_t CheckCurrentChatCount = 5;
    if (type != ChannelType::Region)
        return;
    _currentChatTimestamps.push_back(Now());
    // Keeps the front at the fifth last line. This count and the one in IsBlockedContinuousChat
    // must agree: with fewer times kept, the block could not come about.
    if (_currentChatTimestamps.size() > CheckCurrentChatCount)
        _currentChatTimestamps.pop_front();
}

bool SocialSystem::IsTextEmotion(std::string_view text, Emotion emotion) const {
    const auto* words = _chatEmotionData.Find(Utils::Enums<Emotion>::NameOf(emotion));
    // Looks for the word anywhere in the text, even inside a longer word. Empty words are left out
    // because they would be found in every text.
    return words && std::ranges::any_of(*words, [text](const std::string& word) {
               return !word.empty() && text.find(word) != std::string_view::npos;
           });
}

// The values are joined as bits, so one text can carry several emotions; 0 means none.
Emotion SocialSystem::GetTextEmotion(std::string_view text) const {
    int emotions = 0;
    for (const Emotion emotion : {Emotion::Smile, Emotion::Sad, Emotion::Yes, Emotion::No, Emotion::Question})
        if (IsTextEmotion(text, emotion))
            emotions |= static_cast<int>(emotion);
    return static_cast<Emotion>(emotions);
}

void SocialSystem::PlayChatEmotionAnimation(std::string_view text) {
    LocalMotionUpdater* motions = PlayerController::MotionUpdater();
    if (!motions)
        return;
    struct Gesture {
        Emotion Is;
        const char* Motion;
        float Time;
    };
    // The order is the priority, as only the first match is played: a text with words for both
    // Smile and No laughs.
    constexpr Gesture Gestures[] = {{Emotion::Smile, "Avatar_Laugh", 0},
                                    {Emotion::Sad, "Avatar_Crying", 0},
                                    {Emotion::Yes, "Avatar_Head_nod", 2},
                                    {Emotion::No, "Avatar_Head_shake", 2},
                                    {Emotion::Question, "Emotion_Wonder", 0}};
    const int emotions = static_cast<int>(GetTextEmotion(text));
    for (const Gesture& gesture : Gestures)
        if (emotions & static_cast<int>(gesture.Is))
            return motions->Motion(gesture.Motion, {.Time = gesture.Time});
    // A text without emotion moves the avatar only now and then, about one time in five if the
    // random values spread evenly from 0 to 1.
    if (engine::Random::Value() > 0.8f)
        motions->Motion("Avatar_Speak");
}

// What the player wants to hear of.

void SocialSystem::SaveChannelInfo() {
    // SendChannelInfo reads the settings when it runs, so changes made while waiting for the
    // session go along.
    if (ChannelInfo.TakeChanged())
        Session::AddOnReady(*this, &SocialSystem::SendChannelInfo);
}

void SocialSystem::SendChannelInfo() {
    Connections::Frontend().Send(
        Messages::SetStorageItem{Logic::Social::ChatChannelInfo::StorageKey, ChannelInfo.ToBytes()});
}

bool SocialSystem::IsKindOfClanChannelFilter(ChatFilterType filter) {
    return filter == ChatFilterType::Clan || filter == ChatFilterType::ClanWar;
}

bool SocialSystem::IsClanPushEnabled(ChatFilterType filter) const {
    return _clanChannelPushEnabled.Get(ConvertToChannelType(filter, ChannelType::Invalid));
}

bool SocialSystem::ToggleClanPush(ChatFilterType filter) {
    // Flipped before sending, because the message carries the whole map and not just the one
    // switch.
    bool& isEnabled = _clanChannelPushEnabled[ConvertToChannelType(filter, ChannelType::Invalid)];
    isEnabled = !isEnabled;
    Connections::Radiotower().Send(Messages::ToggleClanNotification{_clanChannelPushEnabled});
    return isEnabled;
}

// The chat server hears of a new tribe a little later than the player.
void SocialSystem::ClanChanged() {
    constexpr float Delay = 10;
    // Read once now and again after the delay. If the clan changes a second time meanwhile, the
    // first call finds another id and stays silent, and the call for the later change does the
    // work.
    const auto clanId = [] {
        return PlayerBehavior::LocalPlayer ? PlayerBehavior::LocalPlayer->Clan.ClanId : std::string();
    };
    KUtility::DelayedCall(
        *this,
        [clanId, before = clanId()] {
            if (clanId() == before)
                Connections::Radiotower().Send(Messages::ResubscribeClanChannel{});
        },
        Delay);
}
