/*
 * Takes requests for pictures into a queue and serves them just before its own camera draws.
 * Capture adds a request and enables the component; enabling hooks TakePictures into the camera,
 * and TakePictures disables the component once it finds the queue empty. Each picture is read into
 * a texture, goes through passes of materials if effects or a logo are wanted, is read back into
 * the same texture and then handed to OnResult.
 */
#include "ui/ScreenCapture.h"

#include <algorithm>
#include <utility>

#include <glm/matrix.hpp>

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/types/AssetType.h"
#include "text/LocalizeSystem.h"
#include "world/OverlayCamera.h"

using engine::CopyPicture;
using engine::Device;
using engine::Material;
using engine::RenderTexture;
using engine::Texture;

REFLECT_MEMBER_FLAGS(ScreenCapture, EffectEnum, Contrast, Tone, Tilt)
REFLECT_MEMBER_ENUM(ScreenCapture, ToneEnum, Normal, Sepia, Grayscale)
REFLECT(ScreenCapture::LocalizeLogo, Locale, Texture, Width, Height)
REFLECT_COMPONENT(ScreenCapture, engine::Component,
                  FIELDS(_screenMaterial, _tiltEffectMaterial, _blurAmount, _toneEffectMaterial,
                         _contrastAdjustmentMaterial, _logoMaterial, _localizeLogos, _toneEnum),
                  CALLS())

namespace {

// How much red, green, blue and alpha each of the four gets from the old ones, one a row.
glm::mat4 Rows(const engine::Vec4& red, const engine::Vec4& green, const engine::Vec4& blue,
               const engine::Vec4& alpha) {
    // glm takes the four vectors as columns, so the matrix is transposed to make them rows.
    return glm::transpose(glm::mat4(red, green, blue, alpha));
}

glm::mat4 ToneMatrix(ScreenCapture::ToneEnum tone) {
    switch (tone) {
        case ScreenCapture::ToneEnum::Sepia:
            // White becomes 1.351 red and 0.937 blue, which gives the warm cast. The alpha row
            // stays empty; Read sets alpha to 255 in the finished picture.
            return Rows({0.393f, 0.769f, 0.189f, 0}, {0.349f, 0.686f, 0.168f, 0}, {0.272f, 0.534f, 0.131f, 0}, {});
        case ScreenCapture::ToneEnum::Grayscale:
            // The weights add up to 1, so white stays white and black stays black.
            return Rows({0.21f, 0.72f, 0.07f, 0}, {0.21f, 0.72f, 0.07f, 0}, {0.21f, 0.72f, 0.07f, 0}, {});
        case ScreenCapture::ToneEnum::Normal:
            break;
    }
    return glm::mat4(1);
}

// A picture on its way through passes of materials: each sees what the one before it made.
struct Development {
    // Picture holds the newest result, Spare is what the next pass draws into. Both need the same
    // size.
    std::shared_ptr<RenderTexture> Picture, Spare;

    void Apply(const Material& material, int pass) {
        CopyPicture(Picture, Spare.get(), &material, pass);
        // After the swap Picture is the newest again, however many passes have run, and no pass
        // reads the target it writes.
        std::swap(Picture, Spare);
    }
};
}

void ScreenCapture::Capture(CaptureOption option) {
    ScreenCapture* capturer = Instance();
    // Without an instance the request is dropped and OnResult is never called.
    if (!capturer)
        return;
    capturer->_captureQueue.push_back(std::move(option));
    // The component sleeps while nothing is wanted, so each request has to wake it.
    capturer->SetEnabled(true);
}

void ScreenCapture::OnAwake() {
    if (Object().Get<engine::Camera>())
        return;
    auto& camera = Object().AddComponent<engine::Camera>();
    // Drawing late with no layers and without clearing leaves alone what the other cameras have
    // drawn.
    camera.Depth = 1000;
    camera.LayerMask = 0;
    camera.Clear = engine::ClearMode::Nothing;
}

void ScreenCapture::OnEnable() {
    Object().Get<engine::Camera>()->BeforeDraw.Add(*this, [this](engine::Camera&) { TakePictures(); });
}

void ScreenCapture::OnDisable() {
    if (auto* camera = Object().Get<engine::Camera>())
        camera->BeforeDraw.Remove(*this);
}

// Whoever gets a picture may ask for another one, which is taken in the next frame.
void ScreenCapture::TakePictures() {
    if (_captureQueue.empty())
        return SetEnabled(false);
    // The number is fixed before the first callback runs. With two requests waiting and one more
    // added by a callback, two are served now and the third stays for the next frame.
    for (std::size_t left = _captureQueue.size(); left > 0; --left) {
        // Moved out first, since pop_front destroys the element in the queue.
        const CaptureOption option = std::move(_captureQueue.front());
        _captureQueue.pop_front();
        const auto picture = CaptureScreenshotToTexture(option.NoUI);
        if (ApplyFilter && (option.Logo || option.Effect != EffectEnum{}))
            ApplyPostProcess(picture, option);
        if (option.OnResult)
            option.OnResult(picture);
    }
}

namespace {
// Pictures of the screen are opaque, whatever was drawn into their alpha.
void Read(Texture* source, Texture& picture) {
    engine::ApplyChange(source);
    Device::Current().Read(source, picture);
    const auto bytes = picture.Bytes();
    // Four bytes make a pixel and alpha is the last of them: 3, 7, 11 and so on.
    for (std::size_t alpha = 3; alpha < bytes.size(); alpha += 4)
        bytes[alpha] = 255;
    picture.Changed();
}
}

std::shared_ptr<Texture> ScreenCapture::CaptureScreenshotToTexture(bool noUI) {
    // The world's camera has the picture without the interface. If it isn't wanted or has no
    // target, the source is null, which stands for the screen itself.
    const engine::Camera* world = noUI && OverlayCamera::HasInstance() ? OverlayCamera::Instance()->Eye() : nullptr;
    auto picture = std::make_shared<Texture>(1, 1);
    picture->Filter = engine::TextureFilter::Point;
    Read(world ? world->Target.get() : nullptr, *picture);
    return picture;
}

void ScreenCapture::ApplyPostProcess(const std::shared_ptr<Texture>& picture, const CaptureOption& option) {
    const int width = picture->Width(), height = picture->Height();
    Development work{RenderTexture::Borrow(width, height), RenderTexture::Borrow(width, height)};
    // Even if no effect follows, this copy is needed as the target for the logo.
    CopyPicture(picture, work.Picture.get(), _screenMaterial.get(), 0);

    // The effects build on each other in this order: contrast, tone, tilt. One whose material is
    // missing is skipped.
    if (Has(option.Effect, EffectEnum::Contrast) && _contrastAdjustmentMaterial) {
        work.Apply(*_contrastAdjustmentMaterial, 0);
        work.Apply(*_contrastAdjustmentMaterial, 1);
    }
    if (Has(option.Effect, EffectEnum::Tone) && _toneEffectMaterial) {
        work.Apply(*_toneEffectMaterial, 0);
        // The tone belongs to the component and not to the request, so all pictures share it.
        _toneEffectMaterial->Set("_ToneMatrix", ToneMatrix(_toneEnum));
        work.Apply(*_toneEffectMaterial, 1);
    }
    if (Has(option.Effect, EffectEnum::Tilt) && _tiltEffectMaterial) {
        _tiltEffectMaterial->Set("_BlurAmount", _blurAmount);
        for (int pass = 0; pass < 4; ++pass)
            work.Apply(*_tiltEffectMaterial, pass);
    }
    // The logo comes after the effects, so they neither tint nor blur it.
    if (option.Logo)
        DrawLogo(*work.Picture);
    // Written back into the texture that came in, so the caller's pointer shows the finished
    // picture.
    Read(work.Picture.get(), *picture);
}

// An exact match wins at once, wherever it stands in the list. Otherwise the last logo without a
// language is taken, or null if there is none. The pointer leads into _localizeLogos and holds
// only as long as that list isn't changed.
const ScreenCapture::LocalizeLogo* ScreenCapture::ChooseLogo() const {
    const LocalizeLogo* forAll = nullptr;
    for (const LocalizeLogo& logo : _localizeLogos) {
        if (logo.Locale == LocalizeSystem::Locale)
            return &logo;
        if (logo.Locale.empty())
            forAll = &logo;
    }
    return forAll;
}

void ScreenCapture::DrawLogo(RenderTexture& target) {
    constexpr float Margin = 20;  // pixels
    const LocalizeLogo* logo = ChooseLogo();
    if (!logo || !logo->Texture || !_logoMaterial)
        return;
    const engine::Vec2 screen = target.Size();
    // Width and height fall back to the texture's size each on its own, so setting just one of
    // them changes the proportions.
    const auto width = static_cast<float>(logo->Width > 0 ? logo->Width : logo->Texture->Width());
    const auto height = static_cast<float>(logo->Height > 0 ? logo->Height : logo->Texture->Height());
    _logoMaterial->Set("_MainTex", logo->Texture);
    // The quad is given in shares of the target: on one 1280 pixels wide the margin is 20 / 1280 =
    // 0.0156, and a logo of 320 pixels takes 0.25.
    engine::DrawQuad(&target, *_logoMaterial, 0,
                     {Margin / screen.x, Margin / screen.y, width / screen.x, height / screen.y});
}
