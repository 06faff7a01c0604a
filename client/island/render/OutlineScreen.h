#pragma once

#include <cstdint>

#include "core/CoroutineBinder.h"
#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

namespace engine {
class Camera;
}

// Draws glowing lines around things, revealed by rings that grow from a point of the screen. It sits beside a camera
// that is switched off, and draws with it over the main camera's picture.
class OutlineScreen : public KSingleton<OutlineScreen> {
public:
    void BeginCircleEffect(const engine::Vec2& screen);  // in pixels from the lower left

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(OutlineScreen)

private:
    engine::Routine CoCircleEffect(engine::Vec2 center);
    void DrawOutlines(const engine::Camera& main);

    engine::Color _outlineColor1{1, 0.85f, 0.36f, 1};
    engine::Color _outlineColor2{1, 0.45f, 0.2f, 1};
    float _outlineStrength = 1.6f;
    float _outlineSize = 1.5f;  // how far it spreads
    int _outlineIteration = 2;
    std::uint32_t _outlineLayer = 1;  // of the things that have outlines
    float _fadeIn = 0;                // how far each ring is ahead
    float _nextColor = -0.5f;
    float _fadeOut = -1;
    float _duration = 2;  // the last ring ends at this radius
    float _speed = 2;

    engine::Ref<engine::Camera> _mainCamera;
    engine::Vec2 _center{0};
    float _offset = -1;  // of the rings; nothing is drawn below 0
    CoroutineBinder _circle;
};
