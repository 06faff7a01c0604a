#pragma once

#include "input/InputCommandMessage.h"

// The keys of a keyboard and of a gamepad. Players can't change what they do.
class InputKeyboard {
public:
    // When a key does something: while the player plays, while he types, or both.
    enum Layer { GamePlay = 1, InputText = 2, All = GamePlay | InputText };

    explicit InputKeyboard(ReportInput report) : _report(std::move(report)) {}

    // Reports the directions in every frame in which their key is held, all else when the key goes down.
    void Process();

private:
    ReportInput _report;
};

class InputJoystick {
public:
    static inline bool IsFighting = false;  // its buttons do other things then; who leads the fight says so

    explicit InputJoystick(ReportInput report) : _report(std::move(report)) {}

    void Process();

private:
    ReportInput _report;
};
