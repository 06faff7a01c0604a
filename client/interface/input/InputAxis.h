#pragma once

#include "input/InputCommandMessage.h"

// The analog stick, the arrow keys and the cross of a gamepad.
class InputAxis {
public:
    explicit InputAxis(ReportInput report) : _report(std::move(report)) {}

    // Where up and right on the screen lead in the world: of length 1, or 0 for no direction.
    static engine::Vec3 AlongGround(engine::Vec2 onScreen);

    void KeyboardPressed(InputCommand direction);  // before Process, in each frame in which it is held
    void Process(bool allowJoystickMove);

private:
    ReportInput _report;
    engine::Vec2 _keyboardAxis{0};
};
