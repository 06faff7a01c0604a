#pragma once

#include <string>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "uikit/Notification.h"

// The newest notice of the publisher. The gateway knows its address, the device remembers which one was read.
class NoticeManager : public KSingleton<NoticeManager>, public Logic::Notification::INotificationable {
public:
    enum class NoticeState { None, Read, New };

    engine::Signal<> StateUpdated;

    NoticeState State() const { return _state; }
    Logic::Notification::Notification& GetNotification() override { return _notification; }  // on for an unread one

    void UpdateNotice(std::string url);  // empty when there is none
    void SetRead();
    void ShowLastest();  // and marks it read
    static void Show();  // the board with all of them

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(NoticeManager)

private:
    void SetState(NoticeState state);

    Logic::Notification::Toggle _notification;
    NoticeState _state = NoticeState::None;
    std::string _url;
};
