/*
 * Shakes the camera by adding a small, fading offset to its position. Shake limits its arguments
 * and starts CoShake, which steps _offset through Pattern; OnLateFrame adds the current offset.
 * Nothing takes the offset off again, so the camera's position must be set afresh before each late
 * frame, or the shifts would add up.
 */
#include "render/CameraShaker.h"

#include <algorithm>
#include <cmath>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/routines/Routine.h"

using engine::Vec2;

REFLECT_COMPONENT(CameraShaker, engine::Component,
                  FIELDS(_minDampRatio, _damageScaleU, _damageScaleV, _shakeScaleMaxU, _shakeScaleMaxV), CALLS())

namespace {
constexpr float MinShakeDuration = 0.3f;
constexpr float MinShakeInterval = 0.02f;
constexpr Vec2 Pattern[] = {{0, 0}, {-0.5f, 1}, {-0.5f, -1}, {0.5f, 1}, {0.5f, -1}};
}

void CameraShaker::Shake(float shakeScaleU, float shakeScaleV, float updateInterval, float duration, float dampRatio,
                         float delay) {
    const Vec2 scale(std::min(shakeScaleU, _shakeScaleMaxU), std::min(shakeScaleV, _shakeScaleMaxV));
    // The shake being replaced may have stopped at any point of the pattern; its offset would
    // otherwise stay on during the new delay.
    _offset = Vec2(0);
    // The default of -1 falls below each minimum, so it turns into 0.02 s, 0.3 s and
    // _minDampRatio.
    _shake.Start(*this, CoShake(scale, std::max(updateInterval, MinShakeInterval), std::max(duration, MinShakeDuration),
                                std::max(dampRatio, _minDampRatio), delay));
}

void CameraShaker::DamageShake(int damage) {
    const auto strength = static_cast<float>(damage);
    Shake(strength * _damageScaleU, strength * _damageScaleV);
}

engine::Routine CameraShaker::CoShake(Vec2 scale, float interval, float duration, float dampRatio, float delay) {
    if (delay > 0)
        co_await engine::Seconds(delay);
    // 0.3 s at 0.02 s a point is 15 points, or 3 cycles of 5. The small subtraction keeps a
    // rounding error from making it 4.
    const int cycles = static_cast<int>(std::ceil(duration / interval / std::size(Pattern) - 1e-4f));
    float damp = dampRatio;
    for (int i = 0; i < cycles; ++i, damp *= dampRatio)
        for (const Vec2& point : Pattern) {
            _offset = point * scale * damp;
            co_await engine::Seconds(interval);
        }
    _offset = Vec2(0);
}

// The camera is put in its place anew in every frame, before this.
void CameraShaker::OnLateFrame() {
    if (_offset != Vec2(0))
        Place().SetPosition(Place().Position() + engine::Vec3(_offset, 0));
}
