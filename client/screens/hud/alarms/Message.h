#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"

namespace UI::Alarm {

class MessageWidget;

// The system messages: short notices in a column, the newest below. Those that find no room wait for their turn.
class Message : public engine::Component {
public:
    // A line with the same key, or a newest line with the same text, is written anew instead.
    void PushMessage(std::string_view key, std::string_view message, float duration);

    bool IsPlaying() const { return !_msgLabels.empty(); }
    void PauseToNext() { _isPause = true; }  // lines on screen go on, others wait
    void Resume() { _isPause = false; }
    void RefreshPosition() { _needRefreshPosition = true; }

    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(Message)

private:
    struct MessageSet {
        std::string Key;
        std::string Text;
        float Duration = 0;
    };
    void UpdateMessageState();
    void CheckMessageQueue();
    void AddMessage(const MessageSet& message);
    MessageWidget* MsgLabel_Pop();

    int _maxMessageCount = 3;
    engine::Ref<MessageWidget> _messageComponentBase;
    int _margin = 8;
    float _animSpeed = 400;  // units a second

    std::deque<MessageSet> _messageQueue;
    std::vector<MessageWidget*> _msgLabelPool;
    std::vector<MessageWidget*> _msgLabels;  // on screen, the oldest first
    bool _isPause = false;
    std::optional<float> _titleBarHeight;  // of the first line, over a full screen
    bool _needRefreshPosition = false;
};
}
