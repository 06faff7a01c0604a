/*
 * Reports the wheel as a zoom at the cursor, and motion with button 1 held as a camera rotation.
 */
#include "input/InputMouse.h"

#include <utility>

#include "engine/input/FrameInput.h"

using engine::Vec2;
using engine::Vec3;

void InputMouse::Process() {
    const engine::FrameInput& input = engine::CurrentInput();
    if (input.MouseWheel != 0)
        _report({.Command = InputCommand::GestureZoom, .GestureVector = Vec3(input.MousePosition, input.MouseWheel)});
    // Stored in every frame, held or not, so that a rotation doesn't begin with a jump from an old
    // position.
    const Vec2 before = std::exchange(_preCursorPos, input.MousePosition);
    if (input.MouseHeld[1])
        _report({.Command = InputCommand::CameraRotation, .MoveDirection = Vec3(input.MousePosition - before, 0)});
}
