#pragma once

#include <memory>
#include <string>

#include "engine/math/Vectors.h"
#include "messages/social/Radio.h"
#include "player/appearance/PortraitBuilder.h"
#include "shared/Chat.h"

class ChatableBase;

// What chat is made of.
namespace ChatData {

using ChannelType = Shared::Chat::ChannelType;

// The tabs of the chat window.
enum class ChatFilterType { All, Region, Clan, System, ClanWar, Party };
REFLECTED_ENUM(ChatFilterType)

// What words can say of a player's mood.
enum class Emotion { None = 0, Smile = 1, Sad = 2, Yes = 4, No = 8, Question = 16 };
REFLECTED_ENUM(Emotion)

using ::PortraitEmotion;

// One line of chat, of players and of the game.
struct ChatStruct {
    enum class ChatMsgType { Talk, Dictation, ChannelUpdated, Ping };
    using RadioBody = decltype(Messages::Message_::Body);

    static constexpr const char* SystemId = "1000";  // speaks the lines that the client makes itself

    std::string EntityId;                   // of the speaker
    std::shared_ptr<ChatableBase> Chatter;  // when something in the world speaks that is no player
    double Time = 0;                        // on the server's clock
    float Duration = 0;                     // of its speech bubble; 0 for the usual time
    ChannelType Type = ChannelType::Invalid;
    bool IsVolatile = false;  // only shown as a bubble
    std::string Name;         // of the speaker
    PortraitEmotion Emotion = PortraitEmotion::Normal;
    RadioBody Body;

    ChatStruct() = default;
    ChatStruct(const Messages::Message_& message, ChannelType type);

    ChatMsgType MsgType() const;
    const std::string& FindText() const;  // what is shown; empty for those who come and go
    engine::Color GetMsgColor(const engine::Color& defaultColor) const;
    engine::Color GetNameColor() const;

    template <class T>
    const T* As() const {
        return std::get_if<T>(&Body);
    }

private:
    std::string FindTextInternal() const;

    mutable std::string _cachedText;
};
}
