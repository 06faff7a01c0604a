/*
 * Places the camera so that it looks at a target from a distance set by the zoom, and converts
 * points between scene, screen and interface. UpdateCameraTarget drives the placing: it stores the
 * target, moves the camera, sets the shader values and, if there is a viewer, fires CameraUpdated.
 * SetZoom and a resize move nothing themselves; they set _needUpdateCamera, and the next
 * UpdateCameraPosition then renews the distance and the clip planes.
 */
#include "render/MainCamera.h"

#include <algorithm>
#include <cmath>

#include <glm/trigonometric.hpp>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/MaterialValues.h"
#include "engine/ui/TouchRouter.h"
#include "world/Viewer.h"

using engine::Vec2;
using engine::Vec3;

REFLECT_COMPONENT(MainCamera, engine::Component,
                  FIELDS(TargetTransform, _maxHeightForNearPlane, _additionalHeightForFarPlane), CALLS())

namespace {
Vec2 ScreenSize() {
    const engine::Device& device = engine::Device::Current();
    return Vec2(device.Width(), device.Height());
}
}

void MainCamera::OnAwake() {
    // The angles set in the scene are the base for Lean. They have to be read before
    // UpdateCameraPosition overwrites them.
    _defaultCameraAngle = Place().LocalEulerAngles();
}

void MainCamera::OnEnable() {
    // Removing first keeps a single subscription however often the component is enabled.
    engine::ui::TouchRouter::ScreenResized.Remove(*this);
    engine::ui::TouchRouter::ScreenResized.Add(*this, &MainCamera::OnScreenResize);
    OnScreenResize();
}

engine::Camera* MainCamera::Eye() const {
    return Object().Get<engine::Camera>();
}

void MainCamera::SetFov(float degrees) {
    _fov = degrees;
    Eye()->FieldOfView = degrees;
}

void MainCamera::SetZoom(float zoom) {
    // Or-ing keeps a request that an earlier call or a resize has made.
    _needUpdateCamera |= zoom != _zoom;
    _zoom = zoom;
}

std::shared_ptr<engine::RenderTexture> MainCamera::TargetTexture() const {
    return Eye()->Target;
}
void MainCamera::SetTargetTexture(std::shared_ptr<engine::RenderTexture> texture) {
    Eye()->Target = std::move(texture);
}

float MainCamera::UIScale() {
    return UIWidth() / ScreenSize().x;
}

Vec3 MainCamera::WorldToScreenPos(const Vec3& position) {
    return Instance()->Eye()->WorldToScreen(position);
}

Vec3 MainCamera::WorldToUIPos(const Vec3& position, const engine::SceneObject* relativeTo) {
    return ScreenPosToUIPos(WorldToScreenPos(position), relativeTo);
}

Vec3 MainCamera::ScreenPosToUIPos(const Vec3& point, const engine::SceneObject* relativeTo) {
    // With an interface 1280 wide on 2560 pixels the scale is 0.5, so a point at x = 2560 becomes
    // (2560 - 1280) * 0.5 = 640, the right edge.
    const Vec3 fromMiddle(UIScale() * (Vec2(point) - ScreenSize() * 0.5f), 0);
    if (!relativeTo)
        return fromMiddle;
    // The point is taken to lie in the space of the topmost parent, whose origin therefore has to
    // be the middle of the screen.
    const engine::SceneObject* root = relativeTo;
    while (root->Parent())
        root = root->Parent();
    return relativeTo->Place().ToLocal(root->Place().ToWorld(fromMiddle));
}

Vec3 MainCamera::UIPosToScreenPos(const Vec3& point) {
    return Vec3(Vec2(point) / UIScale() + ScreenSize() * 0.5f, point.z);
}

Vec3 MainCamera::ScreenPosToWorldPos(const Vec3& point) {
    const engine::Ray ray = Instance()->Eye()->ScreenRay(Vec2(point));
    // Follows the ray to height 0: from a height of 100 with a direction of -0.5 in y, it goes 200
    // along. The ray must not run level. Setting y afterwards removes the rounding error.
    Vec3 ground = ray.Origin - ray.Direction * (ray.Origin.y / ray.Direction.y);
    ground.y = 0;
    return ground;
}

engine::Ray MainCamera::WorldToScreenRay(const Vec3& position) {
    return Instance()->Eye()->ScreenRay(Vec2(WorldToScreenPos(position)));
}

void MainCamera::UpdateCameraTarget(const Vec3& target) {
    // The clip planes depend on the camera's height, which follows the target's; moves along the
    // ground leave them valid. The comparison has to come before the old target is overwritten.
    _needUpdateCamera |= target.y != _lastCameraTargetPos.y;
    _lastCameraTargetPos = target;
    UpdateCameraPosition();
    engine::GlobalValues().Set("_ZoomRatio", 1 / _zoom);
    const Viewer* viewer = Viewer::Current();
    if (!viewer)
        return;
    engine::GlobalValues().Set("_CameraTarget",
                               engine::Vec4(Vec2(Eye()->WorldToViewport(viewer->CameraOrigin())), 0, 0));
    CameraUpdated();
}

void MainCamera::UpdateCameraPosition() {
    // The turn comes first because Forward() below depends on it.
    Place().SetLocalEulerAngles(_defaultCameraAngle + Lean);
    const float zoom = std::max(_zoom, 0.01f);
    // True for a change of zoom in either direction, not just for a larger distance.
    const bool isFarther = _needUpdateCamera || std::abs(_prevFinalZoom - zoom) > 0.001f;
    if (isFarther) {
        _prevFinalZoom = zoom;
        _cameraDistance = Distance / zoom;
    }
    Place().SetLocalPosition(_lastCameraTargetPos - Place().Forward() * _cameraDistance);
    if (TargetTransform) {
        TargetTransform->Place().SetRotation({1, 0, 0, 0});
        TargetTransform->Place().SetPosition(_lastCameraTargetPos);
    }
    if (isFarther)
        UpdateCameraNearFar();
    _needUpdateCamera = false;
}

// Between the tallest things at the lower edge of the screen and the ground at its upper edge.
void MainCamera::UpdateCameraNearFar() {
    const float tilt = glm::radians(Place().LocalEulerAngles().x);
    const float half = glm::radians(_fov) / 2;
    const float height = Place().LocalPosition().y;
    engine::Camera& eye = *Eye();
    // Clip planes are measured along the view axis, so the length of the edge ray is multiplied by
    // the cosine of the half angle. At a tilt of 30 degrees, a height of 5000 and a negligible
    // half angle, near is 1000 / 0.5 - 100 = 1900 and far is 5200 / 0.5 = 10400.
    eye.NearPlane = std::max(std::cos(half) * (height - _maxHeightForNearPlane) / std::sin(tilt + half) - 100, 200.0f);
    // The tilt must exceed the half angle, or the upper edge of the view never meets the ground.
    eye.FarPlane = std::max(std::cos(half) * (height + _additionalHeightForFarPlane) / std::sin(tilt - half), 1000.0f);
}

void MainCamera::OnScreenResize() {
    const Vec2 screen = ScreenSize();
    // A screen of 1920 by 1080 gets 0.5625 * 8 = 4.5 degrees; a square or upright one gets 8.
    if (!Eye()->IsOrthographic)
        SetFov(std::clamp(screen.y / screen.x, 0.0f, 1.0f) * 8);
    _needUpdateCamera = true;
}
