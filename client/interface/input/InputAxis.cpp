/*
 * Turns keys, stick and cross into move commands, once per Process call. Key presses gather in an
 * axis that Process empties, so a held key must be passed in again each frame.
 */
#include "input/InputAxis.h"

#include <cmath>
#include <utility>

#include "core/Maths.h"
#include "engine/input/FrameInput.h"

using engine::Vec2;
using engine::Vec3;

namespace {
constexpr float DeadZone = 0.1f;

float WithoutNoise(float value) {
    // Applied to each axis alone: a stick at (0.05, 0.8) becomes (0, 0.8).
    return std::abs(value) <= DeadZone ? 0 : value;
}
}

// The camera looks along the diagonal between +x and +z.
Vec3 InputAxis::AlongGround(Vec2 onScreen) {
    // Up (0, 1) leads to (1, 0, 1) and right (1, 0) to (1, 0, -1), before normalizing.
    return Utils::Maths::Normalized(Vec3(onScreen.x + onScreen.y, 0, onScreen.y - onScreen.x));
}

void InputAxis::KeyboardPressed(InputCommand direction) {
    switch (direction) {
        case InputCommand::Up:
            _keyboardAxis.y = 1;
            return;
        case InputCommand::Down:
            _keyboardAxis.y = -1;
            return;
        case InputCommand::Left:
            _keyboardAxis.x = -1;
            return;
        case InputCommand::Right:
            _keyboardAxis.x = 1;
            return;
        default:
            return;
    }
}

void InputAxis::Process(bool allowJoystickMove) {
    const engine::FrameInput& input = engine::CurrentInput();
    // Emptied even when moving is not allowed, so no old press is left over. Pressed keys take
    // precedence over the stick.
    const Vec2 keys = std::exchange(_keyboardAxis, Vec2(0));
    const Vec2 stick = keys != Vec2(0) ? keys : Vec2(WithoutNoise(input.Stick.x), WithoutNoise(input.Stick.y));
    if (allowJoystickMove && stick != Vec2(0))
        _report({.Command = InputCommand::Move, .MoveDirection = AlongGround(stick)});
    if (input.Cross != Vec2(0))
        _report({.Command = InputCommand::MoveDPad, .MoveDirection = {input.Cross.x, 0, input.Cross.y}});
}
