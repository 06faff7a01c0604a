/*
 * Blends the camera on its own object between the place it has in the world and an animated rig.
 * Begin finds the parts of the rig and enables the component; late frames then run BlendIn until
 * End notes where the rig was last, and BlendOut after that, which disables the component once its
 * share reaches 1. Both blends take the camera's present place as the world's end of the way, so
 * they may run only once a frame.
 */
#include "market/cutscenes/CutsceneCameraController.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/quaternion.hpp>

#include "core/KUtility.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "player/PlayerController.h"
#include "render/CameraController.h"
#include "render/MainCamera.h"

using engine::Vec3;

REFLECT_COMPONENT(CutsceneCameraController, engine::Component,
                  FIELDS(_nearPlane, _farPlane, _cameraOriginName, _cameraTargetName, _cameraFovName, _interpTime),
                  CALLS())

namespace {
float ShareSince(double start, float duration) {
    // Held between 0 and 1, so a blend stays at its goal when its time is over: 0.2 seconds into
    // 0.5 give 0.4, and 3 seconds give 1.
    return std::clamp(static_cast<float>(engine::RealTime() - start) / duration, 0.0f, 1.0f);
}
}

engine::Camera* CutsceneCameraController::CurCamera() const {
    return Object().Get<engine::Camera>();
}

void CutsceneCameraController::Begin(engine::SceneObject& target) {
    const engine::Camera& camera = *CurCamera();
    _beginTime = engine::RealTime();
    // Saving again while the component is enabled could take the planes of the rig for those of
    // the world, and BlendOut would then restore the wrong ones.
    if (!Enabled()) {  // otherwise it is still on its way back
        _prevNearClipPlane = camera.NearPlane;
        _prevFarClipPlane = camera.FarPlane;
    }
    _cameraOrigin = KUtility::FindObjectByName(&target, _cameraOriginName, true);
    _cameraTarget = KUtility::FindObjectByName(&target, _cameraTargetName, true);
    _cameraFov = KUtility::FindObjectByName(&target, _cameraFovName, true);
    _isChase = true;
    SetEnabled(true);
}

void CutsceneCameraController::End() {
    _isChase = false;
    _outBeginTime = engine::RealTime();
    _lastCameraFov = CurCamera()->FieldOfView;
    // BlendOut works from these copies, so it needs the rig no more.
    if (_cameraOrigin && _cameraTarget) {
        _lastCameraOriginPos = _cameraOrigin->Place().Position();
        _lastCameraTargetPos = _cameraTarget->Place().Position();
    }
    if (!PlayerController::HasInstance() || !CameraController::HasInstance())
        return;
    constexpr float Duration = 1;
    constexpr auto Linear = CameraController::Ease::Linear;
    CameraController::Instance()
        ->Target(nullptr, Duration, Linear)
        .Offset(Vec3(0), Duration, Linear)
        .ZoomRatio(1, Duration, Linear);
}

void CutsceneCameraController::ForceUpdate() {
    // A second run in the same frame would start from the result of the first: at a share of 0.5
    // the camera would be at 0.75 of the way.
    if (std::exchange(_updatedFrame, engine::Time::Frame) == engine::Time::Frame)
        return;
    if (_isChase)
        BlendIn();
    else
        BlendOut();
}

void CutsceneCameraController::LookAt(const Vec3& point) {
    const Vec3 way = point - Place().Position();
    // A point at the camera's own place gives no direction, and normalizing a zero vector gives no
    // usable rotation, so the old one stays.
    if (glm::dot(way, way) > 0)
        Place().SetRotation(glm::quatLookAtLH(glm::normalize(way), Vec3(0, 1, 0)));
}

void CutsceneCameraController::BlendIn() {
    if (!_cameraOrigin || !_cameraTarget || !_cameraFov)
        return;
    constexpr float Circle = 360;
    const float share = ShareSince(_beginTime, _interpTime);
    const Vec3 origin = _cameraOrigin->Place().Position(), target = _cameraTarget->Place().Position();
    const Vec3 before = Place().Position();
    // A point straight ahead, as far off as the rig's target is from its origin, stands for what
    // the camera looks at now, so that two points can be blended instead of two rotations.
    const Vec3 ahead = before + Place().Forward() * glm::distance(origin, target);
    Place().SetPosition(glm::mix(before, origin, share));
    LookAt(glm::mix(ahead, target, share));
    engine::Camera& camera = *CurCamera();
    // The angle runs backwards: a turn of 315 degrees means a view of 45. The remainder turns 360
    // into 0.
    const float view = std::fmod(Circle - _cameraFov->Place().LocalEulerAngles().y, Circle);
    camera.FieldOfView = std::lerp(camera.FieldOfView, view, share);
    camera.NearPlane = _nearPlane;
    camera.FarPlane = _farPlane;
}

void CutsceneCameraController::BlendOut() {
    const float share = ShareSince(_outBeginTime, _interpTime);
    const Vec3 before = Place().Position();
    const Vec3 ahead = before + Place().Forward() * glm::distance(_lastCameraOriginPos, _lastCameraTargetPos);
    Place().SetPosition(glm::mix(_lastCameraOriginPos, before, share));
    LookAt(glm::mix(_lastCameraTargetPos, ahead, share));
    engine::Camera& camera = *CurCamera();
    camera.FieldOfView = std::lerp(_lastCameraFov, MainCamera::Instance()->Fov(), share);
    camera.NearPlane = _prevNearClipPlane;
    camera.FarPlane = _prevFarClipPlane;
    if (share < 1)
        return;
    SetEnabled(false);
    // Comes after the saved planes are back, so that what it sets is not overwritten.
    MainCamera::Instance()->UpdateCameraNearFar();
}
