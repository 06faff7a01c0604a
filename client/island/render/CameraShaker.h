#pragma once

#include "core/CoroutineBinder.h"
#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

// Shakes the world's camera, on whose object it sits: when the player is hurt, or something heavy falls. A new shake
// takes the place of the one before.
class CameraShaker : public KSingleton<CameraShaker> {
public:
    // Strengths to the side and upwards, in units of the scene. Too short ones last a little longer; -1 for the usual.
    void Shake(float shakeScaleU, float shakeScaleV, float updateInterval = -1, float duration = -1,
               float dampRatio = -1, float delay = 0);
    void DamageShake(int damage);

    void OnLateFrame() override;

    REFLECTED_COMPONENT(CameraShaker)

private:
    engine::Routine CoShake(engine::Vec2 scale, float interval, float duration, float dampRatio, float delay);

    float _minDampRatio = 0.5f;  // of each cycle
    float _damageScaleU = 0.4f;
    float _damageScaleV = 0.4f;
    float _shakeScaleMaxU = 40;
    float _shakeScaleMaxV = 40;

    engine::Vec2 _offset{0};
    CoroutineBinder _shake;
};
