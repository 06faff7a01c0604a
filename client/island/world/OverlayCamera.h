#pragma once

#include "core/KSingleton.h"
#include "core/LayerHelper.h"

namespace engine {
class Camera;
}

// Draws what has to appear over the world right after the main camera, from the same place: rain on the screen, lines,
// grids. It shares the main camera's target, which therefore holds the whole picture of the world.
class OverlayCamera : public KSingleton<OverlayCamera> {
public:
    static constexpr int Layer = Utils::LayerHelper::OverlayLayer;

    engine::Camera* Eye() const;
    engine::Camera* BaseCamera() const;  // the main camera

    enum class ScreenParticleEffect { None, Rainy };
    // Rain that falls before the camera; `intensity` is how clearly it is seen.
    void SetFullscreenEffect(ScreenParticleEffect fullScreenEffect, float intensity);

    // Takes over how the main camera sees.
    void UpdateCamera();

    void OnLateFrame() override { UpdateCamera(); }

    REFLECTED_COMPONENT(OverlayCamera)

private:
    engine::Ref<engine::Camera> _baseCamera;
    engine::Ref<engine::SceneObject> _rainyScreenEffectObject;  // waits, switched off
    ScreenParticleEffect _curFullScreenEffect = ScreenParticleEffect::None;
};
