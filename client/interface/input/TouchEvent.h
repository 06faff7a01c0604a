#pragma once

#include <list>

#include "engine/math/Vectors.h"

// One finger, or the mouse with its left button, from when it goes down until the end of the frame in which it goes up.
// Each serves one purpose: who takes it says so in `Used`.
struct TouchEvent {
    enum class UsedBy { None, Move, Joystick, Gesture, Draw };

    int TouchId = 0;
    engine::Vec2 BeginPos{0};  // pixels from the lower left
    engine::Vec2 CurrentPos{0};
    engine::Vec2 LastPos{0};
    float BeginTime = 0;
    float LastActivateTime = 0;  // it was reported last then
    int TapCount = 0;
    bool IsTouchBegan = true;  // in this frame
    bool IsTouching = true;
    bool IsUITouched = false;  // it belongs to the interface, not to the world
    UsedBy Used = UsedBy::None;

    bool IsUpdated() const;  // in this frame
};

using TouchEvents = std::list<TouchEvent>;  // in the order in which they went down
