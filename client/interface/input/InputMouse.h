#pragma once

#include "input/InputCommandMessage.h"

// What only a mouse has: the wheel zooms, the right button turns the camera.
class InputMouse {
public:
    explicit InputMouse(ReportInput report) : _report(std::move(report)) {}

    void Process();

private:
    ReportInput _report;
    engine::Vec2 _preCursorPos{0};
};
