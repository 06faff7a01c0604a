#pragma once

#include <memory>

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "social/ChatData.h"

namespace ChatData {
class Conversation;
}
namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
class TextureWidget;
}

// The newest line of chat on the HUD. On a wide screen it goes after a while; on a tall one it stays and opens the
// chat.
class LineChatWidget : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    using ConversationPtr = std::shared_ptr<ChatData::Conversation>;

    void Add(const ChatData::ChatStruct& chat, const ConversationPtr& conversation);  // null for a channel's

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnClick() override;

    REFLECTED_COMPONENT(LineChatWidget)

private:
    void SetLineText(bool hasFace);  // else it says which channel that is
    void ShowText();
    void OnScreenResize();

    engine::Ref<engine::ui::Widget> _typeWidget;
    engine::Ref<engine::ui::Label> _typeLabel;  // the channel, or a face for a private line
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Label> _chattingLine;
    float _visibleDuration = 8;  // seconds, on a wide screen

    ChatData::ChatStruct _chatData;
    ConversationPtr _conversation;
    float _hideAt = 0;  // game time; 0 for never
};
