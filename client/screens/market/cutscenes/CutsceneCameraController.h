#pragma once

#include <string>

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"

namespace engine {
class Camera;
}

// Lends the camera of the world to an animated rig for a while: it glides there, stays with it, and glides back. Starts
// disabled.
class CutsceneCameraController : public engine::Component {
public:
    void Begin(engine::SceneObject& target);  // the rig's root
    void End();
    engine::Camera* CurCamera() const;

    void ForceUpdate();  // for those who need to know before its turn what this frame shows
    void OnLateFrame() override { ForceUpdate(); }

    REFLECTED_COMPONENT(CutsceneCameraController)

private:
    using Vec3 = engine::Vec3;

    void BlendIn();
    void BlendOut();
    void LookAt(const Vec3& point);

    float _nearPlane = 10, _farPlane = 20000;  // on the rig
    std::string _cameraOriginName = "Main_Camera_003";
    std::string _cameraTargetName = "Main_Camera_003.Target";
    std::string _cameraFovName = "attach_fov";  // its turn about y says how wide the camera looks
    float _interpTime = 0.5f;                   // seconds, there and back

    engine::Ref<engine::SceneObject> _cameraOrigin;
    engine::Ref<engine::SceneObject> _cameraTarget;
    engine::Ref<engine::SceneObject> _cameraFov;
    float _prevNearClipPlane = 0, _prevFarClipPlane = 0;
    Vec3 _lastCameraOriginPos{0};
    Vec3 _lastCameraTargetPos{0};
    float _lastCameraFov = 0;
    double _beginTime = 0;  // real time
    double _outBeginTime = 0;
    bool _isChase = false;  // on the rig, or on the way there
    int _updatedFrame = 0;
};
