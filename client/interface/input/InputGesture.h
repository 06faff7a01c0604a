#pragma once

#include <span>

#include "input/InputCommandMessage.h"

// One finger that drags, two that pinch. The fingers belong to the gesture as soon as somebody has used it; until then
// they may still do something else.
class InputGesture {
public:
    explicit InputGesture(ReportInput report) : _report(std::move(report)) {}

    // For those who are being told of a gesture: they have used it.
    void NotifyGestureProcessed() { _gestureProcessed = true; }

    static float DragThreshold();  // pixels that a finger moves before it drags

    bool Process(TouchEvents& touches);  // true when it claims the touches of this frame

private:
    bool ProcessPanning(const TouchEvent& touch);
    bool ProcessZoom(const TouchEvent& first, const TouchEvent& second);

    ReportInput _report;
    bool _gestureProcessed = false;
};
