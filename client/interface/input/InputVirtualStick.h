#pragma once

#include "input/InputCommandMessage.h"

class JoystickGroup;

// One finger that holds the stick on the screen.
class InputVirtualStick {
public:
    explicit InputVirtualStick(ReportInput report) : _report(std::move(report)) {}

    void Process(TouchEvents& touches, JoystickGroup* stick, bool isMoveLocked);

private:
    ReportInput _report;
};
