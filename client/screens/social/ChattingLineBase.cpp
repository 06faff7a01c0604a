/*
 * Shows one chat, or several in a row from the same speaker, as a name with text beside it.
 * SetText stores the chat and chooses between plain text and an event about people coming or
 * going, whose names arrive later. The paths that change the text or the width end in
 * UpdateLayout, which places the text and sets the height. Lines are used again for other chats,
 * so SetText has to reset whatever an earlier chat left behind.
 */
#include "social/ChattingLineBase.h"

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "uikit/Selectable.h"

using ChatData::ChatStruct;
using engine::Concat;
using L10N::T;
using MsgType = ChatData::ChatStruct::ChatMsgType;

namespace UI {

REFLECT_COMPONENT(ChattingLineBase, engine::Component,
                  FIELDS(_widget, _nameLabel, _textLabel, _sttIcon, _buttonSharedPoint, _verticalPadding,
                         _textLeftMargin, _textRightMargin),
                  CALLS())

namespace {

constexpr engine::Color TextColor = engine::Color::FromBytes(232, 229, 223);
constexpr engine::Color EventColor = engine::Color::FromBytes(162, 145, 102);

bool IsNotice(const ChatStruct& chat) {
    return chat.As<Messages::RadioNotice>() || chat.As<Messages::RadioAlert>();
}

// The age goes into the text itself, so each chat joined to a line carries its own. Notices go
// without one.
std::string WithAge(const ChatStruct& chat) {
    return IsNotice(chat) ? chat.FindText()
                          : T::Format("{0} [c][888888][size=18]{1}[/size][-][/c]", chat.FindText(),
                                      TimerSystem::Timeago(chat.Time));
}
}

void ChattingLineBase::OnCreate() {
    _buttonSharedPoint->Clicked.Add(*this, [this] { SharedPointButtonClicked(_chatData); });
}

void ChattingLineBase::OnClick() {
    // The system isn't a player, so a click on its line raises nothing.
    if (_chatData.EntityId != ChatStruct::SystemId)
        NameLabelClicked(_chatData.EntityId);
}

void ChattingLineBase::SetText(const ChatStruct& chat, int width) {
    // Stored before the branch below, because SetEventText reads it.
    _chatData = chat;
    _width = width;
    _sttIcon->SetActive(chat.MsgType() == MsgType::Dictation);
    _buttonSharedPoint->Object().SetActive(chat.MsgType() == MsgType::Ping);
    if (chat.MsgType() == MsgType::ChannelUpdated)
        return SetEventMessage(chat);
    const bool isSystem = chat.Type == ChatData::ChannelType::System;
    _nameLabel->SetText(IsNotice(chat)                  ? "[icon=icon_speaker]"
                        : isSystem && chat.Name.empty() ? T::_("시스템")
                                                        : std::string_view(chat.Name));
    _nameLabel->SetColor(IsNotice(chat) ? chat.GetMsgColor(TextColor) : chat.GetNameColor());
    _textLabel->SetColor(chat.GetMsgColor(TextColor));
    _text = WithAge(chat);
    UpdateLayout();
}

// Compares with the chat given to SetText, as AppendText doesn't replace it. A ping stands alone
// because the button hands over just the one stored chat, and an event because its text is written
// anew when the names come.
bool ChattingLineBase::Continues(const ChatStruct& chat) const {
    const MsgType type = _chatData.MsgType();
    return chat.Type != ChatData::ChannelType::System && chat.EntityId == _chatData.EntityId &&
           chat.Name == _chatData.Name && chat.Type == _chatData.Type && chat.MsgType() == type &&
           type != MsgType::ChannelUpdated && type != MsgType::Ping;
}

void ChattingLineBase::AppendText(const ChatStruct& chat) {
    _text += Concat('\n', WithAge(chat));
    UpdateLayout();
}

void ChattingLineBase::SetWidth(int width) {
    _width = width;
    UpdateLayout();
}

void ChattingLineBase::SetEventMessage(const ChatStruct& chat) {
    const auto* entered = chat.As<Messages::RadioEntered>();
    // An event that isn't RadioEntered must be RadioLeft, since the pointer is used without a
    // check.
    const auto& ids = entered ? entered->EntityIds : chat.As<Messages::RadioLeft>()->EntityIds;
    _nameLabel->SetText("");
    _textLabel->SetColor(EventColor);
    // Fills the line without names at once, so that it doesn't show its former text while they are
    // awaited.
    SetEventText({});
    PlayerInfoManager::AwaitPlayerInfos(
        ids, [self = engine::Ref<ChattingLineBase>(this), time = chat.Time](const PlayerInfoManager::Infos& infos) {
            if (!self || self->_chatData.Time != time)  // the line tells of something else by now
                return;
            std::vector<std::string> names;
            for (const auto& info : infos)
                names.push_back(info->Valid ? info->Name : std::string(T::_("알수없음")));
            self->SetEventText(names);
        });
}

void ChattingLineBase::SetEventText(const std::vector<std::string>& names) {
    std::string all;
    for (const std::string& name : names)
        all += Concat(all.empty() ? "" : ", ", name);
    // For an event the chat's name can hold a text key: one that starts with '#' is looked up and
    // filled with the names. Otherwise the kind of event picks the sentence.
    const std::string& format = _chatData.Name;
    _text = Concat("[icon=icon_person:0.8] ", format.starts_with('#') ? T::Format(LocalizeSystem::Get(format), all)
                                              : _chatData.As<Messages::RadioEntered>()
                                                  ? T::_("{0} 님이 입장했습니다.", all)
                                                  : T::_("{0} 님이 퇴장했습니다.", all));
    UpdateLayout();
}

// The text stands beside the name and makes the line as high as it needs.
void ChattingLineBase::UpdateLayout() {
    const engine::Vec3 start = _nameLabel->Object().Place().LocalPosition();
    // Without a name the negative margin cancels the one added below, so the text begins at
    // start.x. With x 20, a name 80 wide and a margin of 10 it begins at 110.
    const int nameWidth = _nameLabel->Text().empty() ? -_textLeftMargin : static_cast<int>(_nameLabel->PrintedSize().x);
    const float left = start.x + static_cast<float>(nameWidth + _textLeftMargin);
    _textLabel->Object().Place().SetLocalPosition({left, start.y, 0});
    const int pinWidth = _buttonSharedPoint->Object().OwnActive() ? 140 : 0;
    _textLabel->SetWidth(std::max(100, _width - static_cast<int>(left) - _textRightMargin - pinWidth));
    _textLabel->SetText(_text);
    // Measured after the width and text are set, since wrapping decides the height.
    const int height = static_cast<int>(_textLabel->PrintedSize().y) + 2 * _verticalPadding;
    // A line with the shared point button is at least 76 high, even with one short row of text.
    _widget->SetDimensions(_width, std::max(height, pinWidth > 0 ? 76 : 0));
}
}
