/*
 * Shows one channel or one private chat at a time and sends what the player types to it.
 * _conversation decides which: when set, messages, title and button states come from it; when
 * null, they come from _filterType and _filterId. The overloads that take a channel or a
 * conversation write this state first and then call Show. _lastConversation outlives closing, and
 * TryOpen restores the chat from it, so it has to be cleared when that chat is left for good.
 * Signals hooked up in OnFirstFrame add lines, or move the window away from what is gone.
 */
#include "social/ChattingGroup.h"

#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextInput.h"
#include "map/shared/SharedMapGroup.h"
#include "net/Connections.h"
#include "social/ChatLineList.h"
#include "social/ChatRoomOption.h"
#include "social/ChattingTabList.h"
#include "social/PartySystem.h"
#include "social/PlayerSearchGroup.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/TextInputPopup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using ChatData::ChatFilterType;
using ChatData::ChatStruct;
using L10N::T;

namespace UI {

REFLECT_COMPONENT(ChattingGroup, UIBase,
                  FIELDS(_tabList, _chatLineList, _readersLabel, _titleLabel, _chatRoomOption, _chatRoomOptionButton,
                         _pushButton, _hideButton, _pushStateSprite, _hideStateSprite, _inputLabel, _inputBg,
                         _sendButton),
                  CALLS())

namespace {

constexpr int CharacterLimit = 500;
constexpr engine::Color On = engine::Color::FromBytes(255, 216, 91);
constexpr engine::Color Off = engine::Color::FromBytes(87, 79, 60);
constexpr engine::Color InputColor = engine::Color::FromBytes(44, 40, 29);
constexpr engine::Color ClosedInputColor = engine::Color::FromBytes(66, 22, 16);

// A filter that has no channel to convert to gives Invalid, and SetFilterType has a branch for
// that.
SocialSystem::ChannelType ChannelOf(ChatFilterType filter) {
    return SocialSystem::ConvertToChannelType(filter, SocialSystem::ChannelType::Invalid);
}

void ShowToggleButtonTooltip(std::string_view text, engine::ui::Widget& button) {
    constexpr float ReadingTime = 4;
    auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    popup->Set({}, std::string(text));
    popup->Direction = TooltipBase::TooltipDirection::Vertical;
    popup->Show(button, engine::Vec2(0), ReadingTime);
}
}

void ChattingGroup::OnFirstFrame() {
    _tabList->FilterTabClicked.Add(*this, [this](ChatFilterType filter) { Open(filter, ""); });
    _tabList->ChatRoomClicked.Add(*this, [this](const ConversationPtr& conversation) { Open(conversation); });
    _tabList->MakeRoomTabClicked.Add(*this, &ChattingGroup::MakeRoom);
    _chatRoomOptionButton->Clicked.Add(*this, &ChattingGroup::ShowRoomOptions);
    _chatRoomOption->OnInvite.Add(*this, &ChattingGroup::Invite);
    _chatRoomOption->OnRename.Add(*this, &ChattingGroup::Rename);
    _chatRoomOption->OnExit.Add(*this, &ChattingGroup::Exit);
    _pushButton->Clicked.Add(*this, &ChattingGroup::TogglePush);
    _hideButton->Clicked.Add(*this, &ChattingGroup::ToggleHide);
    _chatLineList->SharedPointButtonClicked.Add(*this, &SharedMapGroup::OpenSharedPoint);
    _inputLabel->CharacterLimit = CharacterLimit;
    _inputLabel->SetPlaceholder(T::_("할 말을 입력하세요"));
    _inputLabel->Submitted.Add(*this, &ChattingGroup::OnSubmitOrReconnect);
    _sendButton->Clicked.Add(*this, &ChattingGroup::OnSubmitOrReconnect);
    ListenToChat();
}

// Adds the chat without asking the filter, so a caller that wants filtering does it first. The
// readers' hint is looked at again because the first line has to remove it.
void ChattingGroup::AppendFullChatLine(const ChatStruct& chat) {
    _chatLineList->Append(chat);
    ShowReaders();
}

void ChattingGroup::ListenToChat() {
    auto& system = SocialSystem::Instance();
    system.ChatAdded.Add(*this, [this](const ChatStruct& chat) {
        // Private messages arrive through MessagesUpdated, so nothing is added here while a
        // private chat is shown. Volatile chats are left out, and the rest must pass the same test
        // that Set applies when it refills the list.
        if (IsOpened() && !chat.IsVolatile && !_conversation &&
            SocialSystem::IsVisibleChat(chat, _filterType, _filterId)) {
            AppendFullChatLine(chat);
        }
    });
    system.ChatListChanged.Add(*this, [this] {
        if (IsOpened())
            RefreshChattingList();
    });
    system.SubscriptionCountChanged.Add(*this, [this] { _tabList->UpdateConversations(); });
    system.ConversationsUpdated.Add(*this, [this] {
        // The local pointer keeps the conversation alive, and with it the Id passed by reference,
        // while LeaveUnknownConversation resets _lastConversation.
        if (const ConversationPtr shown = _lastConversation)
            LeaveUnknownConversation(shown->Id);
        else
            _tabList->UpdateConversations();
    });
    system.NewConversation.Add(*this, [this](const ConversationPtr& conversation) {
        if (IsOpened())
            Open(conversation);
    });
    system.RecipientsJoined.Add(
        *this, [this](const std::string& id, const std::vector<std::string>&) { LeaveUnknownConversation(id); });
    system.RecipientExited.Add(*this,
                               [this](const std::string& id, const std::string&) { LeaveUnknownConversation(id); });
    ChatData::Conversation::MessagesUpdated.Add(*this, &ChattingGroup::OnMessagesUpdated);

    ClanSystem::Instance().ClanChanged.Add(*this, &ChattingGroup::OnChannelsChanged);
    Logic::PartySystem::Instance().MembersUpdated.Add(*this, &ChattingGroup::OnChannelsChanged);

    auto& radiotower = Connections::Radiotower();
    radiotower.ConnectionSucceed.Add(*this, [this] { EnableInput(true); });
    radiotower.ConnectionClosed.Add(*this, [this] {
        // A connection that closes along with the scene leaves the widgets as they are.
        if (!Session::IsSceneClosing())
            EnableInput(false);
    });
}

// A tribe and a party bring channels, or take them away.
void ChattingGroup::OnChannelsChanged() {
    _tabList->UpdateConversations();
    // Open() falls back to Region once the filter's channel is no longer allowed. A player in a
    // private chat isn't moved, since that doesn't depend on a channel of the tribe or party.
    if (IsOpened() && !_conversation && !SocialSystem::IsAllowedChannel(ChannelOf(_filterType)))
        Open();
}

void ChattingGroup::OnMessagesUpdated(ChatData::Conversation& conversation) {
    // Conversations share this signal, so the address tells whether the one on screen has changed.
    // Messages that come while the window is closed stop here and aren't marked as read by this
    // method.
    if (!IsOpened() || _conversation.get() != &conversation || conversation.Messages.empty())
        return;
    conversation.MarkAsRead();
    _chatLineList->Append(conversation.Messages.back());
    ShowReaders();
}

// Runs when members join or leave as well as when the list of conversations changes. A chat that
// is still known just gets its header drawn again. One that is gone is forgotten even while the
// window is closed, and before Open() is called, which would otherwise go back to it.
void ChattingGroup::LeaveUnknownConversation(const std::string& id) {
    _tabList->UpdateConversations();
    const bool isKnown = SocialSystem::Instance().GetConversation(id) != nullptr;
    if (!isKnown && _lastConversation && _lastConversation->Id == id)
        _lastConversation = nullptr;
    if (!IsOpened() || !_conversation || _conversation->Id != id)
        return;
    if (isKnown)
        RefreshHeader();
    else
        Open();
}

// Opening.

void ChattingGroup::Open() {
    if (!SocialSystem::IsAllowedChannel(ChannelOf(_filterType)))
        _filterType = ChatFilterType::Region;
    // The copy keeps the argument apart from the member, which the overload assigns.
    if (_lastConversation)
        Open(ConversationPtr(_lastConversation));
    else
        Open(_filterType, "");
}

void ChattingGroup::Open(ChatFilterType type, const std::string& filterId) {
    SetFilterType(type);
    _filterId = filterId;
    // Cleared before Show, because TryOpen copies it into _conversation: with an old chat left
    // here, a closed window would open on that chat instead of the channel.
    _lastConversation = nullptr;
    SetConversation(nullptr);
    Show();
}

void ChattingGroup::Open(const ConversationPtr& conversation) {
    if (!conversation)
        return;
    // Written directly and not through SetFilterType, which would also switch the channel the
    // player speaks in. For a private chat SwitchToConversationChannel does that below.
    _filterType = ChatFilterType::All;
    _filterId.clear();
    _lastConversation = conversation;
    SetConversation(conversation);
    SocialSystem::Instance().SwitchToConversationChannel(conversation->Id);
    Show();
}

void ChattingGroup::Open(const std::string& entityId) {
    UIBase::Open();  // a new chat shows itself in the window when the server has made it
    SocialSystem::Instance().RequestConversation({entityId},
                                                 [this](const ConversationPtr& conversation) { Open(conversation); });
}

void ChattingGroup::Show() {
    const bool wasOpened = IsOpened();
    UIBase::Open();  // it may lie below another window
    // A window that was closed gets its list from TryOpen. One that was open already has to be
    // refilled here, as the caller has just changed what it shows.
    if (wasOpened)
        RefreshChattingList();
}

bool ChattingGroup::TryOpen() {
    // TryClose has cleared _conversation, so the chat to come back to is taken up again, and
    // marked as read, before the list is filled from it.
    SetConversation(_lastConversation);
    if (!UIBase::TryOpen())
        return false;
    RefreshChattingList();
    _tabList->UpdateConversations();
    // The connection may have changed while the window was closed, so the colours and the button's
    // text are set anew. The field is selected only when a line can be sent.
    EnableInput(Connections::Radiotower().Connected());
    _inputLabel->SetIsSelected(Connections::Radiotower().Connected());
    return true;
}

bool ChattingGroup::TryClose() {
    if (!UIBase::TryClose())
        return false;
    // With no conversation on screen, new messages are no longer marked as read. _lastConversation
    // stays, so that the next opening returns to the same chat.
    SetConversation(nullptr);
    SocialSystem::Instance().SaveConversations();
    SocialSystem::Instance().SaveChannelInfo();
    return true;
}

void ChattingGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        RefreshChattingList();
}

void ChattingGroup::SetFilterType(ChatFilterType type) {
    _filterType = type;
    auto& system = SocialSystem::Instance();
    const auto channel = ChannelOf(type);
    // Neither of these is a channel to speak in, so they don't go to SwitchToChannel.
    if (channel == SocialSystem::ChannelType::Invalid || channel == SocialSystem::ChannelType::System)
        system.SwitchChannel(0);
    else
        system.SwitchToChannel(channel);
}

// Each change of _conversation goes through here, so that a chat is marked as read when it comes
// on screen. Null stands for a channel.
void ChattingGroup::SetConversation(const ConversationPtr& conversation) {
    _conversation = conversation;
    if (conversation)
        conversation->MarkAsRead();
}

// Rebuilds the window from its state, with the private chat's own messages or the social system's
// list, sifted by filter and speaker. ShowReaders comes last because it asks the filled list
// whether it is empty.
void ChattingGroup::RefreshChattingList() {
    RefreshHeader();
    if (_conversation) {
        _chatLineList->Set(_conversation->Messages, _filterType, _filterId);
        _tabList->Select(_conversation->Id);
    } else {
        _chatLineList->Set(SocialSystem::Instance().ChattingList(), _filterType, _filterId);
        _tabList->Select(_filterType);
    }
    ShowReaders();
}

// An empty chat says who will read what the player writes.
void ChattingGroup::ShowReaders() {
    _readersLabel->Object().SetActive(_chatLineList->IsEmpty());
    if (!_chatLineList->IsEmpty())
        return;
    // A private chat counts as All, so its text is chosen without looking at _filterType. Filters
    // without a case of their own get the text for the whole island.
    switch (_conversation ? ChatFilterType::All : _filterType) {
        case ChatFilterType::All:
            return _readersLabel->SetText(T::_("이 대화방에 있는 사람만 읽습니다."));
        case ChatFilterType::Clan:
            return _readersLabel->SetText(T::_("부족원 모두가 읽습니다."));
        case ChatFilterType::ClanWar:
            return _readersLabel->SetText(T::_("부족 전쟁에 나선 사람이 모두 읽습니다."));
        case ChatFilterType::Party:
            return _readersLabel->SetText(T::_("파티원 모두가 읽습니다."));
        case ChatFilterType::System:
            return _readersLabel->SetText(T::_("섬의 소식이 여기에 모입니다."));
        default:
            return _readersLabel->SetText(T::_("이 섬에 있는 사람이 모두 읽습니다."));
    }
}

// The channel's name and what can be done with it.
void ChattingGroup::RefreshHeader() {
    const auto& system = SocialSystem::Instance();
    const bool canPush = _conversation || SocialSystem::IsKindOfClanChannelFilter(_filterType);
    _chatRoomOptionButton->Object().SetActive(_conversation != nullptr);
    _pushButton->Object().SetActive(canPush);
    // The push sign is lit while notices are on. The hide sign below works the other way round: it
    // is lit while the channel is shown and dark while it is hidden.
    _pushStateSprite->SetColor(
        (_conversation ? _conversation->PushEnabled : system.IsClanPushEnabled(_filterType)) ? On : Off);
    _hideButton->Object().SetActive(_conversation ||
                                    Logic::Social::ChatChannelInfo::IsHideable(ChannelOf(_filterType)));
    const bool isHidden =
        _conversation ? system.ChannelInfo.IsHidden(*_conversation) : system.ChannelInfo.IsHidden(_filterType);
    _hideStateSprite->SetColor(isHidden ? Off : On);
    if (!_conversation)
        return _titleLabel->SetText(T::GetName(_filterType));
    // The title may arrive after this method has returned, so the previous chat's title is wiped
    // first. The callback remembers which conversation it asked about and drops the answer if the
    // window is gone or shows another one by then.
    _titleLabel->SetText("");
    _conversation->GetTitle(
        [self = engine::Ref<ChattingGroup>(this), conversation = _conversation](const std::string& title) {
            if (self && self->_conversation == conversation)
                self->_titleLabel->SetText(title);
        });
}

void ChattingGroup::TogglePush() {
    auto& system = SocialSystem::Instance();
    bool isOn = false;
    // For a private chat the new state is worked out here and handed over; for a channel the
    // system flips it and returns the result. Either way isOn is the state after the click, which
    // the tooltip describes.
    if (_conversation) {
        isOn = !_conversation->PushEnabled;
        system.AllowConversationPush(_conversation->Id, isOn);
    } else {
        isOn = system.ToggleClanPush(_filterType);
    }
    ShowToggleButtonTooltip(isOn ? T::_("채널에 새로운 대화가 있으면 알림을 받습니다.")
                                 : T::_("채널에 새로운 대화가 있어도 알림을 받지 않습니다."),
                            *_pushStateSprite);
    RefreshHeader();
    _tabList->UpdateConversations();
}

void ChattingGroup::ToggleHide() {
    auto& info = SocialSystem::Instance().ChannelInfo;
    const bool isHidden = _conversation ? info.ToggleHide(*_conversation) : info.ToggleHide(_filterType);
    ShowToggleButtonTooltip(isHidden ? T::_("채널의 대화 내용을 한줄 채팅에 표시하지 않습니다.")
                                     : T::_("채널의 대화 내용을 한줄 채팅에 표시합니다."),
                            *_hideStateSprite);
    RefreshHeader();
    _tabList->UpdateConversations();
}

// Private chats.

void ChattingGroup::ShowRoomOptions() {
    if (!_conversation)
        return;
    _chatRoomOption->Set(*_conversation);
    _chatRoomOption->AutoPosition = false;
    _chatRoomOption->Show(engine::Vec2(0));
}

void ChattingGroup::MakeRoom() {
    if (auto* search = UIManager::FindScript<PlayerSearchGroup>())
        search->OpenForMultiple(0, false, {}, [this](const std::vector<std::string>& players) {
            SocialSystem::Instance().RequestConversation(
                players, [this](const ConversationPtr& conversation) { Open(conversation); });
        });
}

void ChattingGroup::Invite() {
    auto* search = UIManager::FindScript<PlayerSearchGroup>();
    if (!search || !_conversation)
        return;
    // Gives the present members to the search. The captured pointer ties the choice to this chat,
    // and keeps it alive, even if the window shows another one when the players are picked.
    search->OpenForMultiple(0, false, _conversation->GetEntityIds(),
                            [this, conversation = _conversation](const std::vector<std::string>& players) {
                                auto& system = SocialSystem::Instance();
                                if (conversation->IsEmpty())  // everybody has left: that is a new chat
                                    system.RequestConversation(players,
                                                               [this](const ConversationPtr& known) { Open(known); });
                                else
                                    system.InviteToConversation(conversation->Id, players);
                            });
}

void ChattingGroup::Rename() {
    UIManager::Popup()->Tooltip<TextInputPopup>()->Show(
        [this, conversation = _conversation](const std::string& name) {
            conversation->CustomName = name;
            _tabList->UpdateConversations();
            RefreshHeader();
            SocialSystem::Instance().SaveConversations();
        },
        std::string(T::_("그룹 이름을 변경합니다.")));
}

void ChattingGroup::Exit() {
    UIManager::MessageBox()->Show(T::_("그룹에서 나갑니다."), [this, id = _conversation->Id](bool isSure) {
        if (!isSure)
            return;
        SocialSystem::Instance().ExitConversation(id);
        // Must be cleared before Open(), which would otherwise come straight back to the chat just
        // left.
        _lastConversation = nullptr;
        Open();
    });
}

// Speaking.

// Nobody speaks in the system's channel: what is written there goes where the player spoke last.
void ChattingGroup::ShowWhereHeSpeaks() {
    const auto& system = SocialSystem::Instance();
    const auto& channel = system.CurrentChannel();
    if (const ConversationPtr conversation = system.GetConversation(channel.Id))
        return Open(conversation);
    // If the current channel has the type that ChannelOf gives for Party, spoken becomes Party and
    // that channel is opened. A type that matches none of the three filters ends in Region.
    ChatFilterType spoken = ChatFilterType::Region;
    for (const auto filter : {ChatFilterType::Clan, ChatFilterType::ClanWar, ChatFilterType::Party})
        if (ChannelOf(filter) == channel.Type)
            spoken = filter;
    Open(spoken, "");
}

void ChattingGroup::OnSubmitOrReconnect() {
    auto& system = SocialSystem::Instance();
    if (!Connections::Radiotower().Connected())
        return system.MaybeTryReconnect();  // what was typed stays
    const std::string text = _inputLabel->Value();
    _inputLabel->SetValue("");
    if (text.empty())
        return;
    // Takes the list back to its foot if the player had scrolled up, so that the new line comes
    // into sight.
    _chatLineList->ChattingScrollLock = true;
    // Has to come before the test below, because it may set _conversation: if the player last
    // spoke in a private chat, the text then goes there and not to a channel.
    if (!_conversation && _filterType == ChatFilterType::System)
        ShowWhereHeSpeaks();
    if (_conversation)
        system.Say(_conversation->Id, text, false);
    else
        system.Say(text, false);
}

// Changes just the look. The field and the button keep their one handler, which sends while
// connected and tries to reconnect otherwise.
void ChattingGroup::EnableInput(bool isEnabled) {
    _inputBg->SetColor(isEnabled ? InputColor : ClosedInputColor);
    _sendButton->SetText(isEnabled ? T::_("전송") : T::_("재접속"));
}
}
