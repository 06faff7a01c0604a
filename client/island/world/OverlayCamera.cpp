/*
 * Keeps a second camera in step with the main one, and a rain effect in front of it. UpdateCamera
 * runs in every late frame and copies the main camera's settings, while SetFullscreenEffect only
 * switches the rain and remembers the choice, which decides whether UpdateCamera also places the
 * rain.
 */
#include "world/OverlayCamera.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"

REFLECT_COMPONENT(OverlayCamera, engine::Component, FIELDS(_baseCamera, _rainyScreenEffectObject), CALLS())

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
    // CopySettings would overwrite what this camera clears and which layers it draws, so both are
    // saved here and put back below.
    const auto clear = eye->Clear;
    const auto layers = eye->LayerMask;
    eye->CopySettings(*_baseCamera);
    // One deeper than the main camera, so that it draws after it and over its picture.
    eye->Depth = _baseCamera->Depth + 1;
    eye->Clear = clear;
    eye->LayerMask = layers;
    // Measured from the near plane, the distance follows the main camera's settings: a near plane
    // of 10 puts the rain at 2010.
    if (_curFullScreenEffect != ScreenParticleEffect::None && _rainyScreenEffectObject)
        _rainyScreenEffectObject->Place().SetLocalPosition({0, 0, eye->NearPlane + 2000});
}

void OverlayCamera::SetFullscreenEffect(ScreenParticleEffect fullScreenEffect, float intensity) {
    _curFullScreenEffect = fullScreenEffect;
    if (!_rainyScreenEffectObject)
        return;
    _rainyScreenEffectObject->SetActive(fullScreenEffect == ScreenParticleEffect::Rainy);
    if (auto* rain = _rainyScreenEffectObject->Get<engine::ParticleSystem>())
        rain->StartColor.A = intensity;
}
