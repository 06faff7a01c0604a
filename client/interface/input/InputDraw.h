#pragma once

#include <vector>

#include "engine/events/Signal.h"
#include "input/InputCommandMessage.h"
#include "messages/entities/Drawing.h"

class JoystickGroup;

// One finger that draws a line on the ground, while draw mode is on. The line is reported in parts.
class InputDraw {
public:
    explicit InputDraw(ReportInput report) : _report(std::move(report)) {}

    engine::Signal<> DrawLineSegmentAdded;                   // a new line begins
    engine::Signal<const engine::Vec3&> DrawLinePointAdded;  // a place in the scene

    bool Process(TouchEvents& touches, const JoystickGroup* stick);  // true when it claims the touches of this frame
    void Finish();                                                   // reports what is left

private:
    void AddLineSegment();
    void AddLinePoint(engine::Vec2 screenPosition);

    ReportInput _report;
    bool _ignoreDraw = false;  // the finger holds the stick instead
    engine::Vec2 _previousLinePoint{0};
    std::vector<Messages::DrawLineBase> _drawLineBuffer;
    float _lastDrawLineBufferSendTime = -1;
};
