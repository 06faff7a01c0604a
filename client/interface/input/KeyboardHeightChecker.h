#pragma once

#include "engine/events/Signal.h"

// Follows the on-screen keyboard, so that text fields can make way for it.
class KeyboardHeightChecker {
public:
    KeyboardHeightChecker() { KeyboardHeightUpdated.Clear(); }

    static int Height() { return _height; }  // what it covers, in units of the interface, with some room above
    static engine::Signal<int> KeyboardHeightUpdated;

    void Check();

    static constexpr int Margin = 100;  // the room above; also without a keyboard

private:
    static inline int _height = Margin;
};
