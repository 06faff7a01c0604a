/*
 * Forwards alarm texts to the Message component it refers to, and drops them while there is none.
 */
#include "hud/alarms/AlarmGroup.h"

#include "engine/objects/ReflectComponent.h"
#include "hud/alarms/Message.h"

namespace UI::Alarm {

REFLECT_COMPONENT(AlarmGroup, UIBase, FIELDS(_message), CALLS())

void AlarmGroup::PushMessage(std::string_view key, std::string_view message, float duration) {
    if (_message)
        _message->PushMessage(key, message, duration);
}
}
