#pragma once

#include <array>
#include <map>
#include <type_traits>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "input/InputAxis.h"
#include "input/InputDraw.h"
#include "input/InputGesture.h"
#include "input/InputKeyboard.h"
#include "input/InputMouse.h"
#include "input/InputTouch.h"
#include "input/InputVirtualStick.h"

// Turns what the player does with the device into commands, and hands them to whoever listens for them.
//
//   InputSystem::Instance().On(InputCommand::PlayerJump, *this, &PlayerController::InputPlayerJumped);
//
// In each frame the fingers serve one purpose: drawing, what somebody does with the touch itself, a tap on the world,
// a gesture or the stick.
class InputSystem : public GameSystem<InputSystem> {
public:
    enum class Priority { Highest, Higher, Default, Lower, Lowest };  // who hears first

    InputSystem();

    // The callback may leave out the message. It ends with its owner, or with Off.
    template <class Owner, class Call>
    void On(InputCommand command, Owner& owner, Call callback, Priority priority = Priority::Default) {
        auto& handlers = _handlers[command][static_cast<std::size_t>(priority)];
        if constexpr (std::is_member_function_pointer_v<Call> && std::is_invocable_v<Call, Owner&>)
            handlers.Add(owner, [&owner, callback](const InputCommandMessage&) { (owner.*callback)(); });
        else if constexpr (std::is_invocable_v<Call>)
            handlers.Add(owner, [callback](const InputCommandMessage&) { callback(); });
        else
            handlers.Add(owner, callback);
    }
    template <class Owner>
    void Off(InputCommand command, const Owner& owner, Priority priority = Priority::Default) {
        _handlers[command][static_cast<std::size_t>(priority)].Remove(owner);
    }
    // For a callback: those of later priorities don't hear of this command.
    void StopPropagation() { _stopPropagation = true; }

    // While the lock is on, the player's avatar does not follow him.
    bool MoveLock() const { return _moveLock; }
    void SetMoveLock(bool isLocked);
    engine::Signal<> MoveLocked;

    // A finger draws a way on the ground instead of steering.
    bool DrawMode() const { return _drawMode; }
    void SetDrawMode(bool isOn);
    engine::Signal<bool> DrawModeChanged;

    bool AllowJoystickMove = true;  // of keys and gamepads
    bool AllowVirtualStickMove = true;
    bool MovedByManual() const { return _movedByManual; }  // the player steers in this frame

    InputTouch& Touch() { return _inputTouch; }
    InputGesture& Gesture() { return _inputGesture; }
    InputDraw& Draw() { return _inputDraw; }

    void OnFrame() override;
    void OnLateFrame() override;

private:
    void LoseFocus();
    void Dispatch(const InputCommandMessage& message);
    void KeyboardReceived(const InputCommandMessage& message);
    void MoveReceived(const InputCommandMessage& message);

    std::map<InputCommand, std::array<engine::Signal<const InputCommandMessage&>, 5>> _handlers;
    bool _stopPropagation = false;

    InputTouch _inputTouch;
    InputDraw _inputDraw;
    InputGesture _inputGesture;
    InputVirtualStick _inputVirtualStick;
    InputKeyboard _inputKeyboard;
    InputJoystick _inputJoystick;
    InputAxis _inputAxis;
    InputMouse _inputMouse;

    bool _moveLock = false;
    bool _drawMode = false;
    bool _isFocused = true;
    bool _movedByManual = false;
};
