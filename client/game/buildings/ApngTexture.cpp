/*
 * Draws a series of pictures with a material that blends two of them. Set stores the frames and
 * puts the first on the material; from then on OnFrame picks a fractional frame number, by time or
 * by view, and SetFrame turns it into two textures and a ratio. The material is made on first use.
 */
#include "buildings/ApngTexture.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/ui/TextureWidget.h"
#include "player/AccelerationChecker.h"
#include "render/MainCamera.h"

REFLECT_COMPONENT(ApngTexture, engine::Component, FIELDS(_background, _transitionPeriod), CALLS())

engine::Material* ApngTexture::Material() {
    if (_material)
        return _material.get();
    if (auto* widget = Object().Get<engine::ui::TextureWidget>()) {
        _material = std::make_shared<engine::Material>("UI/BlendingTexture");
        widget->SetMaterial(_material);
    } else if (auto* renderer = Object().GetInChildren<engine::MeshRenderer>(true)) {
        _material = std::make_shared<engine::Material>("Selvora/Custom/BlendingTexture");
        renderer->SetSharedMaterial(_material);
    }
    return _material.get();
}

void ApngTexture::Set(std::vector<engine::PictureFrame> frames) {
    _frames = std::move(frames);
    for (const engine::PictureFrame& frame : _frames)
        frame.Picture->Filter = engine::TextureFilter::Point;
    // No frame has this index, so SetFrame hands over the new textures even when frame 0 was
    // showing.
    _index = -1;
    _frameIndex = 0;
    _frameTime = 0;
    SetFrame(0);
}

void ApngTexture::Set(std::shared_ptr<engine::Texture> texture) {
    Set(std::vector{engine::PictureFrame{std::move(texture), 0}});
}

void ApngTexture::SetFrame(float frame) {
    engine::Material* material = Material();
    if (_frames.empty() || !material)
        return;
    // With 3 frames, 2.25 shows frame 2 and a quarter of frame 0. The number must not be below
    // zero, as % would keep the sign.
    const int first = static_cast<int>(std::floor(frame)) % FrameLength();
    if (std::exchange(_index, first) != first) {
        material->Set("_MainTex", _frames[static_cast<std::size_t>(first)].Picture);
        material->Set("_BlendTex", _frames[static_cast<std::size_t>((first + 1) % FrameLength())].Picture);
        material->Set("_BgColor", _background);
    }
    material->Set("_Ratio", frame - std::floor(frame));
}

void ApngTexture::SetColor(const engine::Color& color) {
    if (engine::Material* material = Material())
        material->Set("_Color", color);
}

void ApngTexture::OnFrame() {
    if (_frames.size() < 2)
        return;
    if (_isLenticular)
        FollowView();
    else
        PlayFrames();
}

// Each is held for its time, then it fades into the next.
void ApngTexture::PlayFrames() {
    _frameTime += engine::Time::Delta;
    const float held = _frames[static_cast<std::size_t>(_frameIndex)].Seconds;
    if (_frameTime >= held + _transitionPeriod) {
        // The rest is kept: with 0.1 s held and 0.3 s of fading, 0.45 s leave 0.05 s for the next
        // frame.
        _frameTime -= held + _transitionPeriod;
        _frameIndex = (_frameIndex + 1) % FrameLength();
    }
    // In the same example, 0.25 s gives a fade of 0.5. Without a transition nothing is divided,
    // and the frames change at once.
    const float fade = _transitionPeriod > 0 ? std::clamp((_frameTime - held) / _transitionPeriod, 0.0f, 0.999f) : 0;
    SetFrame(static_cast<float>(_frameIndex) + fade);
}

void ApngTexture::FollowView() {
    constexpr float Way = 320;  // units of the interface for all frames
    constexpr float Turns = 3;  // in the whole range of tilting
    const float x = MainCamera::WorldToUIPos(Place().Position()).x;
    // At x = 80 without tilt this is 0.25 + 1.5 = 1.75; the fraction 0.75 of 4 frames is frame 3.
    // Subtracting the floor also keeps negative places in range.
    const float view = x / Way + (AccelerationChecker::Acceleration().x + 1) * 0.5f * Turns;
    SetFrame((view - std::floor(view)) * static_cast<float>(FrameLength()));
}
