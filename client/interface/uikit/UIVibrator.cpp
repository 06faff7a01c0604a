/*
 * Moves an object along its amplitude, to one side and then the other of the place it had when
 * enabled, and weaker until the duration is over. OnEnable records place and time, OnFrame works
 * out each position from them, and OnDisable puts the object back.
 */
#include "uikit/UIVibrator.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(UIVibrator, engine::Component, FIELDS(_amplitude, _duration, _period), CALLS())

void UIVibrator::OnCreate() {
    SetEnabled(false);
}

void UIVibrator::OnEnable() {
    _origin = Place().LocalPosition();
    // These lower limits keep the divisors in OnFrame above zero.
    _duration = std::max(_duration, 0.1f);
    _period = std::max(_period, 0.01f);
    _enabledAt = engine::Time::Now;
}

void UIVibrator::OnFrame() {
    const float since = engine::Time::Now - _enabledAt;
    if (since > _duration)
        return SetEnabled(false);
    float periods;
    // With a period of 0.05 and a duration of 1, 0.075 seconds give one whole period and a share
    // of 0.5: side is -1 and the offset -0.5 * 0.925 of the amplitude.
    const float share = std::modf(since / _period, &periods);
    const float side = std::fmod(periods, 2.0f) == 1 ? -1.0f : 1.0f;
    Place().SetLocalPosition(_origin + _amplitude * (side * share * (1 - since / _duration)));
}

// Also when its screen closes in the middle of a shake.
void UIVibrator::OnDisable() {
    Place().SetLocalPosition(_origin);
}
