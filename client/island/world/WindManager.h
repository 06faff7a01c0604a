#pragma once

#include "core/KSingleton.h"
#include "core/SimpleTimer.h"
#include "engine/math/Curve.h"

class NaturalSpriteObject;

// Sends a gust over the shrubs around the player from time to time.
class WindManager : public KSingleton<WindManager> {
public:
    float GetWindValue(float offset) const { return _windCurve.At(offset) * _windForce; }  // from 0 to 1 of a gust
    void RiseWind() { SwayNearShrubs(); }

    void OnFirstFrame() override { _windTimer = SimpleTimer(_windPeriod + _windTime); }
    void OnFrame() override;

    REFLECTED_COMPONENT(WindManager)

private:
    void SwayNearShrubs() const;
    static bool IsSwayable(const NaturalSpriteObject& natural);

    float _windPeriod = 15;  // seconds between two gusts
    float _windForce = 0.1f;
    engine::Curve _windCurve = engine::Curve::Linear(0, 0, 1, 1);
    float _windTime = 10;  // seconds that a gust lasts
    SimpleTimer _windTimer{0};
};
