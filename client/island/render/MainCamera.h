#pragma once

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/math/Ray.h"
#include "engine/math/VectorTypes.h"

namespace engine {
class Camera;
class RenderTexture;
}

// The eye of the world. It looks down from far away through a narrow angle, so that the world appears almost flat, and
// always at its target. It also converts between three spaces:
//
//   places in the scene
//   screen points   pixels from the lower left, with the distance from the camera as z
//   UI points       units of the interface from the middle of the screen
class MainCamera : public KSingleton<MainCamera> {
public:
    using Vec3 = engine::Vec3;

    static constexpr float Distance = 10000;  // to the target at zoom 1

    static inline float (*UIWidth)() = [] { return 1280.0f; };  // across the screen; the interface tells
    static inline Vec3 Lean{0};  // degrees that it leans with the device and with the player's steps

    engine::Signal<> CameraUpdated;
    engine::Ref<engine::SceneObject> TargetTransform;  // goes with the target, for effects around it

    engine::Camera* Eye() const;
    float CameraDistance() const { return _cameraDistance; }
    float Fov() const { return _fov; }
    void SetFov(float degrees);
    float Zoom() const { return _zoom; }
    void SetZoom(float zoom);  // larger is closer
    const Vec3& LastCameraTargetPos() const { return _lastCameraTargetPos; }
    std::shared_ptr<engine::RenderTexture> TargetTexture() const;
    void SetTargetTexture(std::shared_ptr<engine::RenderTexture> texture);

    static float UIScale();  // units of the interface a pixel
    static Vec3 WorldToScreenPos(const Vec3& position);
    // Without `relativeTo`, from the middle of the screen; else in that object's own space.
    static Vec3 WorldToUIPos(const Vec3& position, const engine::SceneObject* relativeTo = nullptr);
    static Vec3 ScreenPosToUIPos(const Vec3& point, const engine::SceneObject* relativeTo = nullptr);
    static Vec3 UIPosToScreenPos(const Vec3& point);
    static Vec3 UIPosToWorldPos(const Vec3& point) { return ScreenPosToWorldPos(UIPosToScreenPos(point)); }
    static Vec3 ScreenPosToWorldPos(const Vec3& point);  // on the ground
    static engine::Ray WorldToScreenRay(const Vec3& position);

    void UpdateCameraTarget(const Vec3& target);
    void UpdateCameraPosition();
    void UpdateCameraNearFar();

    void OnEnable() override;

    REFLECTED_COMPONENT(MainCamera)

protected:
    void OnAwake() override;

private:
    void OnScreenResize();

    float _maxHeightForNearPlane = 4000;       // what stands higher may be cut off
    float _additionalHeightForFarPlane = 200;  // so far below the ground it still sees
    float _fov = 5;                            // degrees
    float _prevFinalZoom = 0;
    float _zoom = 1;
    bool _needUpdateCamera = true;
    Vec3 _defaultCameraAngle{0};
    float _cameraDistance = Distance;
    Vec3 _lastCameraTargetPos{0};
};
