/*
 * Keeps a list of touches from frame to frame, with the left mouse button as one more under its
 * own id. ProcessBegin brings the list up to date, ProcessTouch and ProcessPickingAction report
 * from it and learn through the Notify calls made during the report whether somebody took it, and
 * ProcessEnd removes what was lifted. Until then a lifted touch stays in the list with IsTouching
 * false, which is how a tap is recognised.
 */
#include "input/InputTouch.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/render/Camera.h"
#include "engine/ui/TouchRouter.h"

using engine::Time;
using engine::TouchPhase;
using engine::Vec2;
using engine::ui::TouchRouter;

namespace {
// A click counts as one more of a row when it follows that soon and that near.
constexpr float ClickInterval = 0.2f;
constexpr float ClickDistance = 30;
}

bool TouchEvent::IsUpdated() const {
    return LastActivateTime == Time::Now;
}

TouchEvent* InputTouch::FindTouch(int id) {
    const auto found = std::ranges::find(_touchEvents, id, &TouchEvent::TouchId);
    return found == _touchEvents.end() ? nullptr : &*found;
}

// As _isMouseDown is cleared too, a button that is still held is not followed again until it is
// pressed anew.
void InputTouch::ResetTouchEvents() {
    _touchEvents.clear();
    _toDeleteEvents.clear();
    _currentTouchId = NoTouch;
    _isMouseDown = false;
}

TouchEvent& InputTouch::GetTouch(int id, Vec2 position) {
    if (TouchEvent* known = FindTouch(id)) {
        // The old position moves on to LastPos, so CurrentPos - LastPos is the motion since the
        // last report; a new touch starts with both equal.
        known->LastPos = std::exchange(known->CurrentPos, position);
        known->LastActivateTime = Time::Now;
        return *known;
    }
    _currentTouchId = id;
    return _touchEvents.emplace_back(TouchEvent{.TouchId = id,
                                                .BeginPos = position,
                                                .CurrentPos = position,
                                                .LastPos = position,
                                                .BeginTime = Time::Now,
                                                .LastActivateTime = Time::Now});
}

void InputTouch::ProcessBegin() {
    _touchNotified = _pickingNotified = false;
    for (const engine::FingerTouch& finger : engine::CurrentInput().Touches) {
        TouchEvent& touch = GetTouch(finger.Id, finger.Position);
        touch.TapCount = finger.TapCount;
        const bool isOver = finger.Phase == TouchPhase::Ended || finger.Phase == TouchPhase::Canceled;
        // The interface is asked only where a finger lands and where it lifts, and |= keeps an
        // earlier yes: a finger that starts on a button and slides off still belongs to the
        // interface.
        if (isOver || finger.Phase == TouchPhase::Began)
            touch.IsUITouched |= TouchRouter::IsOverUi(finger.Position);
        if (isOver) {
            touch.IsTouching = false;
            _toDeleteEvents.push_back(finger.Id);
        }
    }
    FollowMouse();
}

// Fingers win over the mouse.
void InputTouch::FollowMouse() {
    // A mouse touch already in the list goes on when fingers join it, but a new one can't start
    // while fingers are listed.
    if (!_touchEvents.empty() && !FindTouch(MouseFingerId))
        return;
    const engine::FrameInput& input = engine::CurrentInput();
    if (!input.MousePressed[0] && !_isMouseDown)
        return;

    const Vec2 cursor = input.MousePosition;
    TouchEvent& touch = GetTouch(MouseFingerId, cursor);
    if (input.MousePressed[0] && !_isMouseDown) {
        _isMouseDown = true;
        touch.IsUITouched |= TouchRouter::IsOverUi(cursor);
        // Measured from the last release: a press 0.15 s later and 20 pixels away raises the count
        // from 1 to 2, one after 0.3 s sets it back to 1.
        const bool isAgain =
            Time::Now - _lastMouseDownTime <= ClickInterval && glm::distance(cursor, _lastMouseDownPos) < ClickDistance;
        touch.TapCount = _mouseTapCount = isAgain ? _mouseTapCount + 1 : 1;
    }
    if (input.MouseReleased[0] && !input.MouseHeld[0]) {
        _isMouseDown = touch.IsTouching = false;
        _toDeleteEvents.push_back(MouseFingerId);
        _lastMouseDownPos = cursor;
        _lastMouseDownTime = Time::Now;
    }
}

bool InputTouch::ProcessTouch() {
    if (_touchEvents.empty())
        return false;
    _report({.Command = InputCommand::Touch, .Touches = &_touchEvents});
    return _touchNotified;
}

// A tap picks what lies under it; two at once would be a guess.
bool InputTouch::ProcessPickingAction(const engine::Camera* camera) {
    if (IgnoreTouchPicking || !camera || _touchNotified)
        return false;
    const auto isTap = [](const TouchEvent& touch) {
        // Lifted in this frame and claimed by nobody. The stick marks its finger as Joystick once
        // it is visible, so letting go of the stick is no tap.
        return touch.IsUpdated() && !touch.IsTouching && !touch.IsUITouched && touch.Used == TouchEvent::UsedBy::None;
    };
    const auto tap = std::ranges::find_if(_touchEvents, isTap);
    if (tap == _touchEvents.end() || std::ranges::count_if(_touchEvents, isTap) > 1)
        return false;
    _report({.Command = InputCommand::TouchPicking,
             .PickingRay = camera->ScreenRay(tap->CurrentPos),
             .PickingTouchEvent = &*tap});
    return _pickingNotified;
}

void InputTouch::ProcessEnd() {
    for (TouchEvent& touch : _touchEvents)
        touch.IsTouchBegan = false;
    if (_toDeleteEvents.empty())
        return;
    std::erase_if(_touchEvents,
                  [this](const TouchEvent& touch) { return std::ranges::count(_toDeleteEvents, touch.TouchId) > 0; });
    _toDeleteEvents.clear();
    _currentTouchId = NoTouch;
}
