#pragma once

#include <memory>
#include <string>
#include <vector>

#include "social/ChatData.h"
#include "sound/SoundTypes.h"
#include "ui/UIBase.h"

namespace Logic::Social {
class Emoticon;
}
namespace engine::ui {
class Sprite;
}
class ChatBubble;
class EmoticonEffect;

// Shows over everybody in sight what he says, and his emoticons.
class ChatBubbleGroup : public UIBase {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ChatBubbleGroup)

private:
    void OnChatAdded(const ChatData::ChatStruct& chat);
    void ShowEmoticon(const std::string& entityId, const Logic::Social::Emoticon& emoticon);
    ChatBubble* Get(const std::string& entityId, bool make);

    engine::Ref<ChatBubble> _chatBubble;  // the pattern of the others
    engine::Ref<EmoticonEffect> _emoticon;
    AudioClipType _bubbleSound;
    float _bubbleDuration = 5;  // seconds
    std::vector<engine::Ref<ChatBubble>> _chatBubbles;
    std::vector<engine::Ref<EmoticonEffect>> _emoticons;
    int _lastRank = 0;
};

// An emoticon over the player who shows it.
class EmoticonEffect : public engine::Component {
public:
    std::shared_ptr<ChatableBase> Target;

    void Show(const std::string& sprite, float duration);

    void OnLateFrame() override;

    REFLECTED_COMPONENT(EmoticonEffect)

private:
    engine::Ref<engine::ui::Sprite> _sprite;
    float _height = 110;  // over the speaker, in units of the interface
    float _hideAt = 0;
};
