/*
 * Shows short texts as a column of fading lines whose widgets are used again and again.
 * PushMessage rewrites a line on screen or puts the text in a queue. In each uncovered frame the
 * lines whose time is over go to a pool, at most one waiting text gets a widget, and the lines
 * move towards their targets. Those targets are worked out in the late frame, when something has
 * asked for it. The component enables itself on a push and disables itself once queue and column
 * are both empty.
 */
#include "hud/alarms/Message.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "hud/alarms/AlarmGroup.h"
#include "hud/alarms/MessageWidget.h"
#include "hud/alarms/TitleBarPlace.h"

namespace UI::Alarm {

REFLECT_COMPONENT(Message, engine::Component, FIELDS(_maxMessageCount, _messageComponentBase, _margin, _animSpeed),
                  CALLS())

void Message::OnCreate() {
    if (_messageComponentBase)
        _messageComponentBase->Object().SetActive(false);
}

void Message::PushMessage(std::string_view key, std::string_view message, float duration) {
    if (message.empty())
        return;
    // Only lines on screen are searched, not the queue. An empty key matches nothing, so messages
    // without a key can only meet through the same text as the newest line.
    auto shown = std::find_if(_msgLabels.begin(), _msgLabels.end(),
                              [&](const MessageWidget* line) { return !key.empty() && line->Key == key; });
    if (shown == _msgLabels.end() && !_msgLabels.empty() && _msgLabels.back()->Text == message)
        shown = std::prev(_msgLabels.end());
    if (shown != _msgLabels.end()) {
        (*shown)->Set(key, message, duration);
        RefreshPosition();
        return;
    }
    _messageQueue.push_back({std::string(key), std::string(message), duration});
    SetEnabled(true);
}

void Message::OnFrame() {
    if (AlarmGroup::IsCovered()) {
        // Time under a cover must not use up a line's duration, so both its ends move along with
        // the clock.
        for (MessageWidget* line : _msgLabels)
            line->Wait(engine::Time::Delta);
        return;
    }
    UpdateMessageState();
    CheckMessageQueue();
    for (MessageWidget* line : _msgLabels)
        line->UpdatePosition(_animSpeed * engine::Time::Delta);
}

void Message::UpdateMessageState() {
    std::erase_if(_msgLabels, [this](MessageWidget* line) {
        if (line->UpdateAlpha())
            return false;
        line->Object().SetActive(false);
        _msgLabelPool.push_back(line);
        RefreshPosition();
        return true;
    });
}

void Message::CheckMessageQueue() {
    if (_isPause || _messageQueue.empty() || std::ssize(_msgLabels) >= _maxMessageCount)
        return;
    // The entry is popped only afterwards, because AddMessage reads it by reference. Without a
    // widget to show it, the text is dropped.
    AddMessage(_messageQueue.front());
    _messageQueue.pop_front();
}

void Message::AddMessage(const MessageSet& message) {
    MessageWidget* line = MsgLabel_Pop();
    if (!line)
        return;
    line->Widget().SetAlpha(0);
    line->Object().SetActive(true);
    line->Set(message.Key, message.Text, message.Duration);
    _msgLabels.push_back(line);
    RefreshPosition();
}

MessageWidget* Message::MsgLabel_Pop() {
    if (!_msgLabelPool.empty()) {
        MessageWidget* line = _msgLabelPool.back();
        _msgLabelPool.pop_back();
        return line;
    }
    if (!_messageComponentBase)
        return nullptr;
    const engine::SceneObject& pattern = _messageComponentBase->Object();
    return engine::Clone(pattern, pattern.Parent()).Get<MessageWidget>();
}

void Message::OnLateFrame() {
    constexpr float GlideInWay = 10;
    const auto titleBarHeight =
        _msgLabels.empty() ? std::nullopt : FindTitleBarHeight(Object(), _msgLabels.front()->Widget().LocalSize());
    if (std::exchange(_titleBarHeight, titleBarHeight) != titleBarHeight)
        RefreshPosition();
    if (std::exchange(_needRefreshPosition, false)) {
        // With a title bar the column starts at its height: if this object is at y 300 and the bar
        // at 250, the first target is y -50.
        float sum = _titleBarHeight ? Place().LocalPosition().y - *_titleBarHeight : 0;
        for (int i = 0; i < std::ssize(_msgLabels); ++i) {
            MessageWidget& line = *_msgLabels[i];
            line.TargetPosition = {0, -sum, 0};
            if (line.Index < 0) {
                const bool glidesIn = i > 0 && i + 1 == std::ssize(_msgLabels);
                line.Place().SetLocalPosition(line.TargetPosition - engine::Vec3(0, glidesIn ? GlideInWay : 0, 0));
            }
            line.Index = i;
            sum += static_cast<float>(line.Widget().Height() + _margin);
        }
    }
    if (_msgLabels.empty() && _messageQueue.empty())
        SetEnabled(false);
}
}
