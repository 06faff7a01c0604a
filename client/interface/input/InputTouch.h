#pragma once

#include <vector>

#include "input/InputCommandMessage.h"

namespace engine {
class Camera;
}

// Follows every finger, and the mouse as one more: reports that the screen is touched, and taps on the world.
class InputTouch {
public:
    static constexpr int MouseFingerId = -10;

    explicit InputTouch(ReportInput report) : _report(std::move(report)) {}

    bool IgnoreTouchPicking = false;  // while true, nothing in the world can be tapped

    // For those who are being told of a touch or a tap: it has served, and means nothing else in this frame.
    void NotifyTouchProcessed() { _touchNotified = true; }
    void NotifyObjectPicked() { _pickingNotified = true; }

    TouchEvents& Events() { return _touchEvents; }
    TouchEvent* FindTouch(int id);
    int TouchCount() const { return static_cast<int>(_touchEvents.size()); }
    TouchEvent* CurrentTouchEvent() { return FindTouch(_currentTouchId); }  // the newest; null once any has ended
    void ResetTouchEvents();                                                // forgets them all

    // Steps of the frame. Those that return true claim its touches.
    void ProcessBegin();
    bool ProcessTouch();
    bool ProcessPickingAction(const engine::Camera* camera);
    void ProcessEnd();

private:
    static constexpr int NoTouch = -1000;

    TouchEvent& GetTouch(int id, engine::Vec2 position);
    void FollowMouse();

    ReportInput _report;
    TouchEvents _touchEvents;
    std::vector<int> _toDeleteEvents;
    int _currentTouchId = NoTouch;
    bool _touchNotified = false;
    bool _pickingNotified = false;

    bool _isMouseDown = false;
    engine::Vec2 _lastMouseDownPos{0};  // where and when the button was released last
    float _lastMouseDownTime = -1;
    int _mouseTapCount = 0;
};
