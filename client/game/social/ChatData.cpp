/*
 * Turns a radio message into a line of chat and derives from it what the window shows: kind, text
 * and colours. The body's type decides first and the channel only after it. Texts are cut to
 * length once, on construction, while the shown text is made at the first FindText and kept.
 */
#include "social/ChatData.h"

#include "core/Session.h"
#include "engine/text/Shorten.h"
#include "engine/types/Reflect.h"
#include "text/T.h"
#include "ui/PlayerText.h"

using engine::Color;
using L10N::T;

namespace ChatData {

REFLECT_ENUM(ChatFilterType, All, Region, Clan, System, ClanWar, Party)
REFLECT_ENUM(Emotion, None, Smile, Sad, Yes, No, Question)

namespace {

constexpr int LongestText = 1000;  // twice what the game itself lets anybody write

constexpr Color MsgDictation = Color::FromBytes(255, 212, 156);
constexpr Color MsgClan = Color::FromBytes(102, 232, 56);
constexpr Color MsgSystem = Color::FromBytes(119, 255, 85);
constexpr Color MsgConversation = Color::FromBytes(255, 122, 207);
constexpr Color MsgParty = Color::FromBytes(92, 219, 255);
constexpr Color MsgNotice = Color::FromBytes(62, 186, 236);
constexpr Color NameLocalPlayer = Color::FromBytes(122, 172, 255);
constexpr Color NameNonSystem = Color::FromBytes(255, 216, 91);
constexpr Color NameSystem = Color::FromBytes(184, 184, 184);
}

// Without a speaker the name stays empty. Chatter, Duration and the other fields keep their
// defaults.
ChatStruct::ChatStruct(const Messages::Message_& message, ChannelType type)
    : EntityId(message.EntityId),
      Time(message.Time),
      Type(type),
      Name(message.Speaker ? PlayerText(message.Speaker->Name) : std::string()),
      Body(message.Body) {
    // Applied to talk, text and dictation; notices and alerts keep their full length.
    const auto shorten = [](std::string& text) { text = engine::Shorten(text, LongestText); };
    if (auto* talk = std::get_if<Messages::RadioTalk>(&Body))
        shorten(talk->Text);
    else if (auto* text = std::get_if<Messages::RadioText>(&Body))
        shorten(text->Text);
    else if (auto* dictation = std::get_if<Messages::RadioDictation>(&Body))
        shorten(dictation->Text);
}

ChatStruct::ChatMsgType ChatStruct::MsgType() const {
    if (As<Messages::RadioDictation>())
        return ChatMsgType::Dictation;
    if (As<Messages::RadioEntered>() || As<Messages::RadioLeft>())
        return ChatMsgType::ChannelUpdated;
    // Whatever is left counts as talk, notices and alerts included.
    return As<Messages::RadioPin>() ? ChatMsgType::Ping : ChatMsgType::Talk;
}

const std::string& ChatStruct::FindText() const {
    // Empty means not made yet, so lines without text are looked up again at each call. Once a
    // text is kept, a later change of Body no longer shows. The reference lives as long as this
    // line does.
    if (_cachedText.empty())
        _cachedText = FindTextInternal();
    return _cachedText;
}

std::string ChatStruct::FindTextInternal() const {
    if (const auto* talk = As<Messages::RadioTalk>())
        return PlayerText(talk->Text);
    if (const auto* text = As<Messages::RadioText>())
        return PlayerText(text->Text);
    if (const auto* dictation = As<Messages::RadioDictation>())
        return PlayerText(dictation->Text);
    // Notices and alerts are shown as they came, without the PlayerText that the words of players
    // pass through.
    if (const auto* notice = As<Messages::RadioNotice>())
        return notice->Text;
    if (const auto* alert = As<Messages::RadioAlert>())
        return alert->Text;
    if (const auto* pin = As<Messages::RadioPin>())
        return T::_("{0} 섬의 위치를 공유합니다.", static_cast<const std::string&>(pin->RegionName));
    return {};
}

// The body outranks the channel: a notice in the clan's channel gets MsgNotice, not MsgClan. A
// channel without a colour of its own takes the caller's.
Color ChatStruct::GetMsgColor(const Color& defaultColor) const {
    if (As<Messages::RadioDictation>())
        return MsgDictation;
    if (As<Messages::RadioNotice>() || As<Messages::RadioAlert>())
        return MsgNotice;
    switch (Type) {
        case ChannelType::Clan:
        case ChannelType::ClanWar:
            return MsgClan;
        case ChannelType::System:
            return MsgSystem;
        case ChannelType::Conversation:
            return MsgConversation;
        case ChannelType::Party:
            return MsgParty;
        default:
            return defaultColor;
    }
}

Color ChatStruct::GetNameColor() const {
    // Asked first, so the player's own name keeps its colour in the system channel too.
    if (EntityId == Session::PlayerId)
        return NameLocalPlayer;
    if (Type == ChannelType::System)
        return NameSystem;
    // Invalid is the type of a line that was given no channel; its name is white.
    return Type == ChannelType::Invalid ? Color(1, 1, 1, 1) : NameNonSystem;
}
}
