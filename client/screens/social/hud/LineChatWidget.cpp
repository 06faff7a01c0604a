/*
 * Keeps the newest accepted chat line on the HUD and opens the chat when it is clicked. Add
 * filters and stores the line, SetLineText draws it, and ShowText makes it visible and sets the
 * time at which OnFrame hides it again. A line from a conversation is drawn only when the sender's
 * player info is delivered; a channel's line is drawn at once. A resize drops the pending time and
 * shows or hides the widget by the screen's orientation.
 */
#include "social/hud/LineChatWidget.h"

#include <algorithm>

#include "core/ColorExtensions.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "messages/social/Radio.h"
#include "player/PlayerInfo.h"
#include "social/ChattingGroup.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerPortrait.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/AnimationWidget.h"

using ChatData::ChatStruct;
using L10N::T;

REFLECT_COMPONENT(LineChatWidget, engine::ui::Widget,
                  FIELDS(_typeWidget, _typeLabel, _portrait, _chattingLine, _visibleDuration), CALLS())

void LineChatWidget::OnFirstFrame() {
    _chattingLine->SetText("");
    _typeLabel->SetText(T::GetName(ChatData::ChannelType::Region));
    UIManager::AddOnScreenResized(*this, [this] { OnScreenResize(); });
}

void LineChatWidget::OnClick() {
    auto* chat = UIManager::FindScript<UI::ChattingGroup>();
    if (!chat)
        return;
    if (_conversation)
        chat->Open(_conversation);
    else
        chat->Open();
}

void LineChatWidget::Add(const ChatStruct& chat, const ConversationPtr& conversation) {
    const auto& channels = SocialSystem::Instance().ChannelInfo;
    // With a conversation, its own hidden state decides, otherwise that of the channel type. A
    // rejected line returns before anything is stored, so the line on show and its time stay as
    // they are.
    if (chat.Type == ChatData::ChannelType::System || chat.MsgType() == ChatStruct::ChatMsgType::ChannelUpdated ||
        (conversation ? channels.IsHidden(*conversation) : channels.IsHidden(chat.Type)))
        return;
    _chatData = chat;
    _conversation = conversation;
    if (!conversation)
        return SetLineText(false);
    // The widget may be gone or hold another line when the answer comes, so both are checked. If
    // the same sender has written twice, both answers pass and draw the newer line, because
    // SetLineText reads _chatData.
    PlayerInfoManager::RequestPlayerInfo(
        chat.EntityId, [self = engine::Ref(this), id = chat.EntityId](const Player::PlayerInfo& info) {
            if (self && self->_chatData.EntityId == id)  // else another line has come
                self->SetLineText(info.Valid);
        });
}

void LineChatWidget::SetLineText(bool hasFace) {
    const ChatStruct& chat = _chatData;
    PlayerPortrait::Set(*_portrait, hasFace ? chat.EntityId : std::string());
    _typeLabel->SetText(hasFace ? std::string() : T::GetName(chat.Type));
    std::string text = chat.FindText();
    std::ranges::replace(text, '\n', ' ');
    const bool isDictated = chat.As<Messages::RadioDictation>();
    using Utils::Extensions::ToHex;
    // The colour codes are the last two arguments but come first in the text: {3} colours the name
    // {0}, {2} the message {1}.
    _chattingLine->SetText(
        T::Format(isDictated ? "[{3}]{0}[-] [{2}][icon=icon_stt_s_stroke] {1}[-]" : "[{3}]{0}[-] [{2}]{1}[-]",
                  chat.Name, text, ToHex(chat.GetMsgColor({})), ToHex(chat.GetNameColor())));
    ShowText();
}

void LineChatWidget::ShowText() {
    if (auto* fade = Object().Get<AnimationWidget>())
        fade->SetAlpha(1);
    // A line shown at game time 100 with the default 8 seconds goes at 108, and each new line
    // starts the wait afresh.
    _hideAt = UIManager::IsPortrait || _visibleDuration <= 0 ? 0 : engine::Time::Now + _visibleDuration;
}

void LineChatWidget::OnFrame() {
    if (_hideAt <= 0 || engine::Time::Now < _hideAt)
        return;
    _hideAt = 0;
    if (auto* fade = Object().Get<AnimationWidget>())
        fade->SetAlpha(0);
}

// Beside the world it lets taps through.
void LineChatWidget::OnScreenResize() {
    if (auto* box = Object().Get<engine::ui::HitBox>())
        box->SetEnabled(UIManager::IsPortrait);
    // A time left from the wide screen would otherwise hide the line after the turn to portrait.
    _hideAt = 0;
    SetAlpha(UIManager::IsPortrait ? 1 : 0);
}
