/*
 * Follows one finger and collects its path as timestamped points, which go out in batches. Process
 * picks the finger, claims it unless it began on the joystick, and adds points as it moves.
 * Batches leave at intervals, and the rest when no drawing finger is found.
 */
#include "input/InputDraw.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "engine/app/Time.h"
#include "input/JoystickGroup.h"
#include "net/Connections.h"
#include "render/MainCamera.h"
#include "world/TerrainA6.h"

using engine::Time;
using engine::Vec2;
using engine::Vec3;
using UsedBy = TouchEvent::UsedBy;

namespace {
constexpr float LeastWay = 5;         // pixels from one point to the next
constexpr float SendInterval = 0.5f;  // seconds

// The finger that draws already, or the first that may.
TouchEvent* FindDrawingTouch(TouchEvents& touches) {
    TouchEvent* found = nullptr;
    for (TouchEvent& touch : touches) {
        // Touches on the interface and repeated taps never draw.
        if (!touch.IsUpdated() || touch.IsUITouched || touch.TapCount > 1)
            continue;
        // A free touch is only a candidate: the search goes on, and a later touch that already
        // draws replaces it.
        if (touch.Used == UsedBy::Draw || (touch.Used == UsedBy::None && !found))
            found = &touch;
    }
    return found;
}

std::uint64_t Now() {
    // Clamped because converting a negative double to an unsigned integer is undefined.
    return static_cast<std::uint64_t>(std::max(0.0, Connections::Frontend().GetPredictedServerTime()));
}
}

bool InputDraw::Process(TouchEvents& touches, const JoystickGroup* stick) {
    if (!stick)
        return false;
    TouchEvent* touch = FindDrawingTouch(touches);
    if (!touch) {
        // With no candidate left, the next finger is judged afresh.
        _ignoreDraw = false;
        Finish();
        return false;
    }
    if (_ignoreDraw)
        return false;

    if (touch->Used == UsedBy::Draw) {
        // Compared with the last recorded point, not the last frame, so slow movement adds up
        // until it passes the limit.
        if (glm::distance(_previousLinePoint, touch->LastPos) > LeastWay)
            AddLinePoint(touch->LastPos);
    } else if (stick->GetFixedModeContainerRect().Contains(touch->LastPos)) {
        // Remembered so that this finger does not start a line when it later slides out of the
        // stick's area.
        _ignoreDraw = true;
        return false;
    } else {
        touch->Used = UsedBy::Draw;
        AddLineSegment();
        AddLinePoint(touch->LastPos);
    }
    // The negative start value lets the very first batch go out at once.
    if (_lastDrawLineBufferSendTime < 0 || Time::Now - _lastDrawLineBufferSendTime >= SendInterval)
        Finish();
    // The other hand may steer meanwhile.
    return std::ranges::none_of(touches, [](const TouchEvent& other) { return other.Used == UsedBy::Joystick; });
}

void InputDraw::Finish() {
    if (_drawLineBuffer.empty())
        return;
    // The message only views the buffer, so it must be cleared after the report, not before.
    _report({.Command = InputCommand::Draw, .DrawLineBuffer = _drawLineBuffer});
    _drawLineBuffer.clear();
    _lastDrawLineBufferSendTime = Time::Now;
}

void InputDraw::AddLineSegment() {
    _drawLineBuffer.push_back({.Position = Vec3(0), .Time = Now()});
    DrawLineSegmentAdded();
}

void InputDraw::AddLinePoint(Vec2 screenPosition) {
    _previousLinePoint = screenPosition;
    // Listeners in the scene get this place as it is, while the buffered point is converted to
    // world coordinates.
    const Vec3 place = MainCamera::ScreenPosToWorldPos(Vec3(screenPosition, 0));
    _drawLineBuffer.push_back({.Position = TerrainA6::ClientPositionToWorldPosition(place), .Time = Now()});
    DrawLinePointAdded(place);
}
