/*
 * Moves and zooms the main camera by five values that change over time: target, offset, zoom, zoom
 * ratio and zoom range. The chainable setters add changes with a duration, and UpdateCamera takes
 * the values of the moment in the late frame. Scrolling goes another way: OnFrame feeds what is
 * left of the gesture to ScrollZoom in portions. Both ways meet in SetZoom, which keeps the zoom
 * in its range, writes it back to _zoom.Value and adds the over-zoom that ScrollZoom has built up.
 */
#include "render/CameraController.h"

#include <algorithm>
#include <cmath>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "render/MainCamera.h"
#include "render/bones/IPosedBody.h"
#include "world/ImmovableBase.h"
#include "world/Viewer.h"

using engine::Time;
using engine::Vec3;

REFLECT_COMPONENT(CameraController, engine::Component, FIELDS(_scrollSpeed), CALLS())

namespace CameraEffects {

Target::Target(engine::SceneObject* object) : _type(object ? Type::Object : Type::LocalPlayer), _object(object) {
    Get();
}

const Vec3& Target::Get() {
    const Viewer* viewer = Viewer::Current();
    auto* immovable = _object ? _object->Get<ImmovableBase>() : nullptr;
    auto* body = _object ? _object->Get<IPosedBody>() : nullptr;
    if (_type == Type::Object && immovable)  // a building's own place is the corner of its ground
        _lastPosition = immovable->InteractionPosition();
    else if (_type == Type::Object && body)
        _lastPosition = body->InteractionPosition();
    else if (_type == Type::Object && _object)
        _lastPosition = _object->Place().Position();
    else if (_type == Type::LocalPlayer && viewer)
        _lastPosition = viewer->CameraOrigin();
    // When no case applies, as for the local player without a viewer, the last known position
    // stays.
    return _lastPosition;
}
}

namespace {
constexpr float OverZoomTime = 0.1f;  // seconds

float Mix(const float& begin, const float& end, float ratio) {
    return begin + (end - begin) * ratio;
}
}

CameraController::CameraController()
    : _zoomRatio(1, Mix),
      _zoom(LastZoom > 0 ? LastZoom : 1, Mix),
      _offset(Vec3(0), [](const Vec3& begin, const Vec3& end, float ratio) { return glm::mix(begin, end, ratio); }),
      _target(
          {},
          [](CameraEffects::Target begin, CameraEffects::Target end, float ratio) {
              // Both ends are read anew each time, so a blend between moving objects follows them;
              // its result is a fixed point.
              return CameraEffects::Target(glm::mix(begin.Get(), end.Get(), ratio));
          },
          [](CameraEffects::Target value) { return CameraEffects::Target(value.Get()); }),
      _zoomRange({DefaultMinZoom, DefaultMaxZoom}, [](const auto& begin, const auto& end, float ratio) {
          return CameraEffects::ZoomRange{Mix(begin.Min, end.Min, ratio), Mix(begin.Max, end.Max, ratio)};
      }) {}

void CameraController::OnDestroyed() {
    // The next controller starts from this zoom, if it is above 0, instead of 1.
    LastZoom = _zoom.Value;
}

CameraController& CameraController::Zoom(float zoom, float duration, Ease type) {
    _zoom.Add(zoom, duration, type);
    return *this;
}
CameraController& CameraController::ZoomRatio(float ratio, float duration, Ease type) {
    _zoomRatio.Add(ratio, duration, type);
    return *this;
}
CameraController& CameraController::Offset(const Vec3& offset, float duration, Ease type) {
    _offset.Add(offset, duration, type);
    return *this;
}
CameraController& CameraController::Target(engine::SceneObject* object, float duration, Ease type) {
    _target.Add(CameraEffects::Target(object), duration, type);
    return *this;
}
CameraController& CameraController::Target(const Vec3& position, float duration, Ease type) {
    _target.Add(CameraEffects::Target(position), duration, type);
    return *this;
}
CameraController& CameraController::ZoomRange(float min, float max, float duration, Ease type) {
    _zoomRange.Add({min, max}, duration, type);
    return *this;
}

CameraController& CameraController::Delay(float delay) {
    _zoomRatio.Delay(delay);
    _zoom.Delay(delay);
    _offset.Delay(delay);
    _target.Delay(delay);
    _zoomRange.Delay(delay);
    return *this;
}

void CameraController::OnFrame() {
    ApplyScroll();
    if (_overZoomResetAt > 0 && _overZoomResetAt < Time::Now)
        _overZoomResetAt = _overZoomOffset = 0;
}

// A little of the gesture in each frame, so that the camera glides.
void CameraController::ApplyScroll() {
    if (_smothScroll == 0)
        return;
    const float share = std::min(Time::Delta * _scrollSpeed, 1.0f);
    const float step = _smothScroll * share;
    // Reduced before ScrollZoom runs, since that may clear the rest at a limit. With a share of
    // 0.2, a gesture of 0.4 gives a step of 0.08 and leaves 0.32.
    _smothScroll = share < 1 && std::abs(_smothScroll) > 1e-4f ? _smothScroll - step : 0;
    ScrollZoom(step);
}

void CameraController::ScrollZoom(float offset) {
    const float wish = _zoom.Value * (1 + 2 * offset);
    SetZoom(wish);
    // What the clamp in SetZoom cut off; zero while the wish is within the range.
    const float excess = wish - _zoom.Value;
    if (excess == 0)
        return;
    // The first push against a limit drops the rest of the glide.
    if (_overZoomOffset == 0)
        _smothScroll = 0;
    // Further pushes the same way count less: at a limit of 2, a wish of 2.4 gives 0.2, and the
    // same again adds only 0.16.
    _overZoomOffset = std::clamp(_overZoomOffset + excess * (1 - std::abs(_overZoomOffset)) / _zoom.Value, -1.0f, 1.0f);
    _overZoomResetAt = Time::Now + OverZoomTime;
    TryOverZoom(_overZoomOffset);
}

void CameraController::SetZoom(float zoom) {
    const auto& range = _zoomRange.Value;
    // std::clamp needs a lower bound that is not above the upper one; in a reversed range Min
    // wins.
    _zoom.Value = std::clamp(zoom, range.Min, std::max(range.Min, range.Max));
    float shown = _zoom.Value * _zoomRatio.Value;
    if (_overZoomResetAt > 0) {
        // The range gives way a little, and springs back.
        const float rest = 1 - std::abs(_overZoomOffset);
        // An offset of 0.2 leaves a rest of 0.8 and gives 0.36 * 0.02, so at first 0.72 percent
        // more; a full offset gives 2 percent. It fades to nothing by _overZoomResetAt.
        const float bump = std::copysign(1 - rest * rest, _overZoomOffset) * 0.02f;
        shown += shown * bump * (_overZoomResetAt - Time::Now) / OverZoomTime;
    }
    if (MainCamera::HasInstance())
        MainCamera::Instance()->SetZoom(shown * _zoomRatio.Value);
}

// After everything has moved.
void CameraController::OnLateFrame() {
    UpdateCamera();
}

void CameraController::UpdateCamera() {
    if (!MainCamera::HasInstance() || !Viewer::Current())
        return;
    CameraEffects::Target target = _target.Update();
    const Vec3 offset = _offset.Update();
    const float zoom = _zoom.Update();
    _zoomRatio.Update();
    _zoomRange.Update();
    // Only after the updates above, so that the clamp uses the range of this frame.
    SetZoom(zoom);
    MainCamera::Instance()->UpdateCameraTarget(target.Get() + offset);
}
