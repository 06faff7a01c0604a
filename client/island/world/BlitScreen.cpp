/*
 * Redirects the world's camera into a texture and copies that to the target of the camera beside
 * it, just before that one draws. OnFrame creates the texture and hands it over; OnDisable undoes
 * both and gives the world's camera its usual target back.
 */
#include "world/BlitScreen.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "world/OverlayCamera.h"

REFLECT_COMPONENT(BlitScreen, engine::Component, FIELDS(), CALLS())

void BlitScreen::OnEnable() {
    // Screen smoothing is off while this is enabled, as the texture brings its own four samples.
    engine::Device::Current().SmoothScreen(false);
    if (auto* camera = Object().Get<engine::Camera>())
        camera->BeforeDraw.Add(*this, [this](engine::Camera& own) {
            // The camera may draw before the first OnFrame has made a texture.
            if (!_renderTexture)
                return;
            _renderTexture->IsFinished = true;
            engine::CopyPicture(_renderTexture, own.Target.get());
        });
}

void BlitScreen::OnFrame() {
    const engine::Device& device = engine::Device::Current();
    const int width = device.Width(), height = device.Height();
    // A texture cannot follow the window's size, so a new one replaces it.
    if (!_renderTexture || _renderTexture->Width() != width || _renderTexture->Height() != height) {
        constexpr int Samples = 4;
        _renderTexture = std::make_shared<engine::RenderTexture>(width, height, true, Samples);
    }
    if (!_mainCamera && OverlayCamera::HasInstance())
        _mainCamera = OverlayCamera::Instance()->BaseCamera();
    // Set each frame, so that a replaced texture reaches the camera at once.
    if (_mainCamera)
        _mainCamera->Target = _renderTexture;
}

void BlitScreen::OnDisable() {
    engine::Device::Current().SmoothScreen(true);
    if (auto* camera = Object().Get<engine::Camera>())
        camera->BeforeDraw.Remove(*this);
    if (_mainCamera)
        _mainCamera->Target = nullptr;
    _renderTexture = nullptr;
}
