/*
 * Draws the outlines right after the main camera has drawn, as a step on its AfterDraw signal.
 * BeginCircleEffect starts a coroutine that moves _offset forward, and while that is not negative,
 * DrawOutlines runs. It draws the chosen layers into a texture, blurs a smaller copy and combines
 * both over the main camera's target.
 */
#include "render/OutlineScreen.h"

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/render/Shader.h"
#include "engine/routines/Routine.h"
#include "render/MainCamera.h"

using engine::RenderTexture;
using engine::Vec2;
using engine::Vec4;

REFLECT_COMPONENT(OutlineScreen, engine::Component,
                  FIELDS(_outlineColor1, _outlineColor2, _outlineStrength, _outlineSize, _outlineIteration,
                         _outlineLayer, _fadeIn, _nextColor, _fadeOut, _duration, _speed),
                  CALLS())

void OutlineScreen::OnEnable() {
    // The camera is looked up just here; if there is none yet, nothing is drawn until the
    // component is enabled again.
    _mainCamera = MainCamera::HasInstance() ? MainCamera::Instance()->Eye() : nullptr;
    if (_mainCamera)
        _mainCamera->AfterDraw.Add(*this, [this](const engine::Camera& main) {
            if (_offset >= 0)
                DrawOutlines(main);
        });
}

void OutlineScreen::OnDisable() {
    if (_mainCamera)
        _mainCamera->AfterDraw.Remove(*this);
}

void OutlineScreen::BeginCircleEffect(const Vec2& screen) {
    const engine::Device& device = engine::Device::Current();
    // The centre goes on as a fraction of the screen, from 0 to 1, not in pixels.
    _circle.Start(*this, CoCircleEffect(screen / Vec2(device.Width(), device.Height())));
}

engine::Routine OutlineScreen::CoCircleEffect(Vec2 center) {
    _center = center;
    // With the default values it runs until the offset reaches 3, which at a speed of 2 takes 1.5
    // seconds.
    for (_offset = 0; _fadeOut + _offset < _duration; _offset += engine::Time::Delta * _speed)
        co_await engine::NextFrame();
    _offset = -1;
}

void OutlineScreen::DrawOutlines(const engine::Camera& main) {
    enum Pass { Shrink, Upwards, Sideways };
    // Looked up at the first drawing and kept for the later ones.
    static const auto colorize = engine::Shader::Find("Hidden/OutlineColorize");
    static engine::Material blur("Hidden/FastBlur"), outline("Hidden/OutlineScreen");
    auto* eye = Object().Get<engine::Camera>();
    // The target gives the size of the textures and receives the result, so a main camera without
    // one gets no outlines.
    if (!eye || !main.Target)
        return;
    const int width = main.Target->Width(), height = main.Target->Height();
    const auto shapes = RenderTexture::Borrow(width, height, true);
    // The copy comes first, so that the settings below have the last word.
    eye->CopySettings(main);
    eye->Target = shapes;
    eye->LayerMask = _outlineLayer;
    eye->Clear = engine::ClearMode::Color;
    eye->Background = {0, 0, 0, 0};
    eye->Draw(colorize.get());
    // The camera would otherwise hold on to the borrowed texture after this drawing.
    eye->Target = nullptr;

    // At half the width and height, the blur handles a quarter of the pixels.
    const auto soft = RenderTexture::Borrow(width / 2, height / 2),
               between = RenderTexture::Borrow(width / 2, height / 2);
    engine::CopyPicture(shapes, soft.get(), &blur, Shrink);
    for (int i = 0; i < _outlineIteration; ++i) {
        // The reach grows with each round: 0.75 and then 1.75 by default. A round ends in the
        // texture it began with, so the result is in soft after any number of them, even none.
        const float reach = _outlineSize / 2 + static_cast<float>(i);
        blur.Set("_Parameter", Vec2(reach, -reach));
        engine::CopyPicture(soft, between.get(), &blur, Upwards);
        engine::CopyPicture(between, soft.get(), &blur, Sideways);
    }
    outline.Set("_OutlineCol1", _outlineColor1);
    outline.Set("_OutlineCol2", _outlineColor2);
    outline.Set("_OutlineStrength", _outlineStrength);
    outline.Set("_BlurTex", soft);
    outline.Set("_CircleCenter", Vec4(_center, 0, 0));
    // The rings share one offset and differ by their lead: at an offset of 1 the default radii are
    // 1, 0.5 and 0.
    outline.Set("_FadeInRadius", _fadeIn + _offset);
    outline.Set("_ColorRadius", _nextColor + _offset);
    outline.Set("_FadeOutRadius", _fadeOut + _offset);
    engine::CopyPicture(shapes, main.Target.get(), &outline);
}
