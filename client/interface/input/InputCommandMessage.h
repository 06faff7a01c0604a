#pragma once

#include <functional>
#include <span>

#include "engine/math/Ray.h"
#include "engine/math/Vectors.h"
#include "input/InputCommand.h"
#include "input/TouchEvent.h"

namespace Messages {
struct DrawLineBase;
}

// A command on its way to those who listen for it, with what belongs to it. What it points to is good for the call
// alone.
struct InputCommandMessage {
    InputCommand Command = InputCommand::None;
    engine::Vec3 MoveDirection{0};                           // Move: along the ground, of length 1 or 0
    const TouchEvents* Touches = nullptr;                    // Touch
    engine::Ray PickingRay;                                  // TouchPicking: from the camera through the tap
    const TouchEvent* PickingTouchEvent = nullptr;           // TouchPicking
    engine::Vec3 GestureVector{0};                           // GestureZoom: a place and how much; GesturePanning: a way
    bool GestureTouchedUI = false;                           // it began on the interface
    std::span<const Messages::DrawLineBase> DrawLineBuffer;  // Draw: a place of zero begins a new line
};

// How the readers hand their commands over.
using ReportInput = std::function<void(const InputCommandMessage&)>;
