/*
 * Collects the messages of all input sources and passes them to the handlers of their command.
 * OnFrame runs the sources in a fixed order: the touches first, then keyboard, pad, axis and
 * mouse. Stick and axis report through MoveReceived, which marks the frame as steered until
 * OnLateFrame clears the mark.
 */
#include "input/InputSystem.h"

#include "engine/input/FrameInput.h"
#include "input/JoystickGroup.h"
#include "render/MainCamera.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"

InputSystem::InputSystem()
    : _inputTouch([this](const auto& message) { Dispatch(message); }),
      _inputDraw([this](const auto& message) { Dispatch(message); }),
      _inputGesture([this](const auto& message) { Dispatch(message); }),
      _inputVirtualStick([this](const auto& message) { MoveReceived(message); }),
      _inputKeyboard([this](const auto& message) { KeyboardReceived(message); }),
      _inputJoystick([this](const auto& message) { Dispatch(message); }),
      _inputAxis([this](const auto& message) { MoveReceived(message); }),
      _inputMouse([this](const auto& message) { Dispatch(message); }) {}

void InputSystem::SetMoveLock(bool isLocked) {
    _moveLock = isLocked;
    if (isLocked)
        MoveLocked();
}

void InputSystem::SetDrawMode(bool isOn) {
    // Setting the same mode again does nothing. _drawMode already holds the new value when Finish
    // and the listeners of DrawModeChanged run.
    if (std::exchange(_drawMode, isOn) == isOn)
        return;
    _inputDraw.Finish();
    DrawModeChanged(isOn);
}

void InputSystem::OnFrame() {
    if (!engine::CurrentInput().HasFocus) {
        if (std::exchange(_isFocused, false))
            LoseFocus();
        return;
    }
    _isFocused = true;

    JoystickGroup* stick = UIManager::FindScript<JoystickGroup>();
    const engine::Camera* camera = MainCamera::HasInstance() ? MainCamera::Instance()->Eye() : nullptr;
    _inputTouch.ProcessBegin();
    TouchEvents& touches = _inputTouch.Events();
    // The || stops at the first step that returns true, so the order of the calls is their
    // precedence: touches claimed by drawing are not reported as Touch or TouchPicking.
    const bool isConsumed = (_drawMode && _inputDraw.Process(touches, stick)) || _inputTouch.ProcessTouch() ||
                            _inputTouch.ProcessPickingAction(camera) || _inputGesture.Process(touches);
    if (!isConsumed && AllowVirtualStickMove)
        _inputVirtualStick.Process(touches, stick, _moveLock);
    // Has to come after the stick, whose report sets _movedByManual; KeyboardReceived then drops
    // the direction keys.
    _inputKeyboard.Process();
    _inputJoystick.Process();
    _inputAxis.Process(!isConsumed && AllowJoystickMove);
    _inputMouse.Process();
}

void InputSystem::OnLateFrame() {
    _inputTouch.ProcessEnd();
    _movedByManual = false;
}

// What is lifted meanwhile is not told.
void InputSystem::LoseFocus() {
    _inputTouch.ResetTouchEvents();
    if (JoystickGroup* stick = UIManager::FindScript<JoystickGroup>())
        stick->Release();
}

void InputSystem::Dispatch(const InputCommandMessage& message) {
    const auto found = _handlers.find(message.Command);
    if (found == _handlers.end())
        return;
    _stopPropagation = false;
    for (const auto& handlers : found->second) {
        handlers(message);
        // Asked only after a whole priority has been served, so handlers of the same priority as
        // the one that stops still hear the message.
        if (_stopPropagation)
            return;
    }
}

// The keys of a direction steer together, unless the stick does already.
void InputSystem::KeyboardReceived(const InputCommandMessage& message) {
    // Counts on the four directions lying side by side in InputCommand, with Up first and Right
    // last.
    if (message.Command < InputCommand::Up || message.Command > InputCommand::Right)
        Dispatch(message);
    else if (!_movedByManual)
        _inputAxis.KeyboardPressed(message.Command);
}

void InputSystem::MoveReceived(const InputCommandMessage& message) {
    _movedByManual = true;
    Dispatch(message);
}
