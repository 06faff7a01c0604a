/*
 * Runs a camera's finished picture through a screen material that grades its colours and can blur
 * it radially. The component hooks into the camera on its own object while enabled, and Draw does
 * the work after each picture. The material is built on first use and then kept.
 */
#include "market/cutscenes/CutScenePostProcess.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/types/AssetType.h"
#include "render/grading/ToneCurve.h"

REFLECT_COMPONENT(CutScenePostProcess, engine::Component,
                  FIELDS(_centerObject, _rampTex, _hilight, _midtone, _shadow, _blurCenter), CALLS())

void CutScenePostProcess::SetBlurSize(float size) {
    // The keyword changes only when the size crosses zero: 0 to 0.5 switches it on, 0.5 to 0.8
    // leaves it alone.
    if ((size > 0) != (_blurSize > 0))
        Material().SetKeyword("RADIAL_BLUR_ON", size > 0);
    _blurSize = size;
}

engine::Material& CutScenePostProcess::Material() {
    // Ramp and tone colours are read only here, so changing those fields later has no effect on an
    // existing material.
    if (!_material) {
        _material = std::make_shared<engine::Material>("Screen/CutScene");
        _material->Set("_RampTex", _rampTex);
        _material->Set("_LookupTex", GenerateLookupTex());
    }
    return *_material;
}

std::shared_ptr<engine::Texture> CutScenePostProcess::GenerateLookupTex() const {
    auto lookup = MakeToneTexture();
    WriteToneTexture(*lookup, {_hilight, _midtone, _shadow});
    return lookup;
}

void CutScenePostProcess::OnEnable() {
    if (auto* camera = Object().Get<engine::Camera>())
        camera->AfterDraw.Add(*this, &CutScenePostProcess::Draw);
}

void CutScenePostProcess::OnDisable() {
    if (auto* camera = Object().Get<engine::Camera>())
        camera->AfterDraw.Remove(*this);
}

void CutScenePostProcess::Draw(engine::Camera& camera) {
    const auto& picture = camera.Target;
    if (!picture)
        return;
    // The centre is worked out anew for each picture, so the blur follows the object as it or the
    // camera moves. Without an object, the stored point is used.
    if (_centerObject)
        _blurCenter = engine::Vec2(camera.WorldToViewport(_centerObject->Place().Position()));
    if (_blurSize > 0) {
        Material().Set("_BlurSize", _blurSize);
        Material().Set("_BlurCenter", engine::Vec4(_blurCenter, 0, 0));
    }
    // The result goes through a second texture of the same size, because a picture can't reliably
    // be read and written in one pass.
    const auto finished = engine::RenderTexture::Borrow(picture->Width(), picture->Height());
    engine::CopyPicture(picture, finished.get(), &Material());
    engine::CopyPicture(finished, picture.get());
}
