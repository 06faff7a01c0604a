/*
 * Looks for the one touch that may hold the stick, presses or drags the stick with it, and reports
 * the stick's position as a move. With no such finger, or more than one, an active stick is
 * released.
 */
#include "input/InputVirtualStick.h"

#include "input/InputAxis.h"
#include "input/JoystickGroup.h"

using UsedBy = TouchEvent::UsedBy;

namespace {
constexpr float LeastHold = 0.1f;  // seconds; what is shorter may become a tap

bool MayHoldStick(const TouchEvent& touch) {
    // An unclaimed touch that is still down after 0.06 s has to wait; one that is already claimed
    // does not.
    const bool isTooNew =
        touch.Used == UsedBy::None && touch.IsTouching && touch.LastActivateTime - touch.BeginTime <= LeastHold;
    return touch.IsUpdated() && !touch.IsUITouched && touch.Used != UsedBy::Gesture && touch.TapCount <= 1 && !isTooNew;
}
}

void InputVirtualStick::Process(TouchEvents& touches, JoystickGroup* stick, bool isMoveLocked) {
    if (!stick)
        return;
    if (isMoveLocked) {
        stick->Release();
        return;
    }
    TouchEvent* chosen = nullptr;
    int count = 0;
    for (TouchEvent& touch : touches) {
        if (!MayHoldStick(touch))
            continue;
        ++count;
        if (!chosen || touch.Used == UsedBy::Joystick)
            chosen = &touch;
    }
    if (!stick->IsActive())
        return;
    if (count != 1 || !chosen->IsTouching) {
        stick->Release();
        return;
    }
    if (stick->Pressed())
        stick->Drag(chosen->CurrentPos);
    else
        stick->Press(chosen->CurrentPos);
    // Until the stick shows, the touch stays unclaimed, so a finger that hardly moves can still
    // end as a tap.
    if (!stick->IsVisible())
        return;
    chosen->Used = UsedBy::Joystick;
    _report({.Command = InputCommand::Move, .MoveDirection = InputAxis::AlongGround(stick->Position())});
}
