/*
 * Makes a camera follow the settings of a base camera at a depth one higher, while keeping its own
 * clear mode and layers.
 */
#include "world/OverlayCamera.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"

REFLECT_COMPONENT(OverlayCamera, engine::Component, FIELDS(_baseCamera), CALLS())

engine::Camera* OverlayCamera::Eye() const {
    return Object().Get<engine::Camera>();
}

engine::Camera* OverlayCamera::BaseCamera() const {
    return _baseCamera;
}

void OverlayCamera::UpdateCamera() {
    engine::Camera* eye = Eye();
    if (!eye || !_baseCamera)
        return;
    // Saved first, because CopySettings would replace them with those of the base camera.
    const auto clear = eye->Clear;
    const auto layers = eye->LayerMask;
    eye->CopySettings(*_baseCamera);
    eye->Depth = _baseCamera->Depth + 1;
    eye->Clear = clear;
    eye->LayerMask = layers;
}
