#pragma once

#include <string_view>

#include "ui/UIBase.h"

namespace UI::Alarm {

class Message;

// Tells the player what happens, over everything else of the HUD.
class AlarmGroup : public UIBase {
public:
    void PushMessage(std::string_view key, std::string_view message, float duration);

    REFLECTED_COMPONENT(AlarmGroup)

private:
    engine::Ref<Message> _message;
};
}
