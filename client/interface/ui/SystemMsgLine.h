#pragma once

#include <string_view>

#include "ui/UIBase.h"

// The screen that shows what UIManager::SystemMsg says.
class SystemMsgLine : public UIBase {
public:
    virtual void PushMessage(std::string_view key, std::string_view message, float duration) = 0;

    REFLECTED_COMPONENT(SystemMsgLine)
};
