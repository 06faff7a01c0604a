#pragma once

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "render/CameraSequence.h"

namespace CameraEffects {

// What the camera looks at: the local player, an object, or a place.
class Target {
public:
    Target() : Target(nullptr) {}
    explicit Target(engine::SceneObject* object);  // null for the local player
    explicit Target(const engine::Vec3& position) : _type(Type::Position), _lastPosition(position) {}

    const engine::Vec3& Get();  // where it is now; the last place of what has gone

    friend bool operator==(const Target& a, const Target& b) {
        return a._type == b._type && a._object.Get() == b._object.Get() && a._lastPosition == b._lastPosition;
    }

private:
    enum class Type { LocalPlayer, Object, Position };
    Type _type = Type::LocalPlayer;
    engine::Ref<engine::SceneObject> _object;
    engine::Vec3 _lastPosition{0};
};

struct ZoomRange {
    float Min = 0;
    float Max = 0;
    friend bool operator==(const ZoomRange&, const ZoomRange&) = default;
};
}

// Decides where the main camera looks and how close it is. Anybody frames it by a chain of calls; what stands before a
// Next or a Delay runs together:
//
//   CameraController::Instance()->Target(&boss, 0.3f, Ease::QuadOut).ZoomRatio(1.3f, 0.3f, Ease::QuadOut)
//       .Delay(2).Target(nullptr, 0.5f, Ease::QuadOut).ZoomRatio(1, 0.5f, Ease::QuadOut);
//
// Meanwhile the player zooms with his fingers, within a range.
class CameraController : public KSingleton<CameraController> {
public:
    using Ease = CameraEffects::Ease;

    static constexpr float DefaultMinZoom = 0.7f;
    static constexpr float DefaultMaxZoom = 2.2f;

    engine::Signal<float> TryOverZoom;  // how far the player pushes beyond the range, from -1 to 1

    CameraController& Zoom(float zoom, float duration, Ease type);
    CameraController& ZoomRatio(float ratio, float duration, Ease type);  // counts twice
    CameraController& Offset(const engine::Vec3& offset, float duration, Ease type);
    CameraController& Target(engine::SceneObject* object, float duration, Ease type);  // null for the local player
    CameraController& Target(const engine::Vec3& position, float duration, Ease type);
    CameraController& ZoomRange(float min, float max, float duration, Ease type);
    CameraController& Delay(float delay);
    CameraController& Next() { return Delay(0); }

    void SetZoom(float zoom);
    void LockZoomControl(bool isLock) { _lockZoomControl = isLock; }
    void AddScroll(float amount) { _smothScroll += amount; }  // applied bit by bit
    bool IsZoomLocked() const { return _lockZoomControl; }

    void OnFrame() override;
    void OnLateFrame() override;

    CameraController();
    REFLECTED_COMPONENT(CameraController)

protected:
    void OnDestroyed() override;

private:
    void ApplyScroll();
    void ScrollZoom(float offset);
    void UpdateCamera();

    static inline float LastZoom = 0;  // the player's, kept from one scene to the next

    float _scrollSpeed = 15;
    bool _lockZoomControl = false;
    CameraEffects::Sequence<float> _zoomRatio;
    CameraEffects::Sequence<float> _zoom;
    CameraEffects::Sequence<engine::Vec3> _offset;
    CameraEffects::Sequence<CameraEffects::Target> _target;
    CameraEffects::Sequence<CameraEffects::ZoomRange> _zoomRange;
    float _overZoomResetAt = 0;  // the bump beyond the range ends then
    float _overZoomOffset = 0;
    float _smothScroll = 0;  // not applied yet
};
