/*
 * Redraws each picture of the main camera through the material, from the moment the component is
 * enabled until it is disabled.
 */
#include "render/effects/WetLens.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/types/AssetType.h"
#include "render/MainCamera.h"

REFLECT_COMPONENT(WetLens, engine::Component, FIELDS(_material), CALLS())

void WetLens::OnEnable() {
    // The camera is remembered so that OnDisable unsubscribes from the very one used here, even if
    // the main camera has changed since.
    _camera = MainCamera::HasInstance() ? MainCamera::Instance()->Eye() : nullptr;
    if (!_camera || !_material)
        return;
    _camera->AfterDraw.Add(*this, [this](const engine::Camera& drawn) {
        // A camera without a target has drawn to the screen, so the screen's picture is read
        // instead.
        const std::shared_ptr<engine::Texture> picture =
            drawn.Target ? drawn.Target : engine::Device::Current().Screen();
        engine::CopyPicture(picture, drawn.Target.get(), _material.get());
    });
}

void WetLens::OnDisable() {
    if (_camera)
        _camera->AfterDraw.Remove(*this);
}
