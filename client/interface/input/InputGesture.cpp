/*
 * Recognizes panning with one finger and zooming with two. Each gesture is reported first, and a
 * listener answers during that call through NotifyGestureProcessed. Only then are the fingers
 * marked as used and the touches claimed.
 */
#include "input/InputGesture.h"

#include <algorithm>
#include <array>

#include <glm/geometric.hpp>

#include "core/DeviceInfo.h"
#include "engine/render/Device.h"

using engine::Vec2;
using engine::Vec3;
using UsedBy = TouchEvent::UsedBy;

float InputGesture::DragThreshold() {
    // At 480 dpi this gives 48 pixels; at 160 dpi the minimum of 32 applies.
    return std::max(32.0f, DeviceInfo::Dpi * 0.1f);
}

bool InputGesture::Process(TouchEvents& touches) {
    _gestureProcessed = false;
    std::array<TouchEvent*, 2> fingers{};
    std::size_t count = 0;
    for (TouchEvent& touch : touches) {
        // Fingers that move or steer are left out, so another finger can pan meanwhile. A third
        // free finger cancels the gesture for this frame.
        if (!touch.IsTouching || touch.Used == UsedBy::Move || touch.Used == UsedBy::Joystick)
            continue;
        if (count == fingers.size())
            return false;
        fingers[count++] = &touch;
    }
    const std::span used(fingers.data(), count);
    // This also holds for an empty span, so past this point there is at least one finger and
    // fingers[0] is not null.
    if (std::ranges::none_of(used, &TouchEvent::IsUpdated))
        return false;
    if (!(count == 2 ? ProcessZoom(*fingers[0], *fingers[1]) : ProcessPanning(*fingers[0])))
        return false;
    for (TouchEvent* touch : used)
        touch->Used = UsedBy::Gesture;
    return true;
}

bool InputGesture::ProcessPanning(const TouchEvent& touch) {
    // The threshold applies only until the finger belongs to a gesture; after that even small
    // movements pan.
    if (touch.Used != UsedBy::Gesture && glm::distance(touch.BeginPos, touch.CurrentPos) < DragThreshold())
        return false;
    _report({.Command = InputCommand::GesturePanning,
             .GestureVector = Vec3(touch.CurrentPos - touch.LastPos, 0),
             .GestureTouchedUI = touch.IsUITouched});
    return _gestureProcessed;
}

bool InputGesture::ProcessZoom(const TouchEvent& first, const TouchEvent& second) {
    const float apart = glm::distance(first.CurrentPos, second.CurrentPos);
    const float before = glm::distance(first.LastPos, second.LastPos);
    if (apart < DragThreshold() && first.Used != UsedBy::Gesture && second.Used != UsedBy::Gesture)
        return false;
    const Vec2 middle = (first.CurrentPos + second.CurrentPos) * 0.5f;
    const auto height = static_cast<float>(std::max(1, engine::Device::Current().Height()));
    // The zoom amount is relative to the screen height and positive when the fingers spread: from
    // 240 to 300 pixels apart on a height of 1200 gives 2 * 60 / 1200 = 0.1.
    _report({.Command = InputCommand::GestureZoom,
             .GestureVector = Vec3(middle, 2 * (apart - before) / height),
             .GestureTouchedUI = first.IsUITouched || second.IsUITouched});
    return _gestureProcessed;
}
