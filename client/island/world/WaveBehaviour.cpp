/*
 * Moves, stretches along x and fades an object by the time since its wave began. OnFrame picks the
 * phase: waiting, rolling in, running out, or pausing until the clock is set back for the next
 * wave. Show applies the result relative to the place and scale kept by OnCreate.
 */
#include "world/WaveBehaviour.h"

#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"

REFLECT_COMPONENT(WaveBehaviour, engine::Component,
                  FIELDS(_FirstStartTime, _HighTideDuration, _HighTideDistance, _HighTideScale, _HighTideVariation,
                         _LowTideDuration, _LowTideDistance, _LowTideScale, _LowTideVariation, _IntervalToNext),
                  CALLS())

void WaveBehaviour::OnCreate() {
    _InitPosition = Place().LocalPosition();
    _InitScale = Place().LocalScale();
}

void WaveBehaviour::OnFirstFrame() {
    if (auto* renderer = Object().Get<engine::Renderer>())
        _material = renderer->OwnMaterial();
    if (_material)
        _material->Set("_Color", engine::Color{1, 1, 1, 0});
    _StartTime = engine::RealTime();
}

void WaveBehaviour::OnFrame() {
    const float elapsed = static_cast<float>(engine::RealTime() - _StartTime) - _FirstStartTime;
    const float ebb = elapsed - _HighTideDuration;
    const float high = _InitScale.x * _HighTideScale;
    if (elapsed < 0)
        return;
    if (ebb < 0) {
        const float share = elapsed / _HighTideDuration;
        // Fast at first, then slower: with the defaults, half the time gives (1 - 0.25) * 800 =
        // 600.
        Show((1 - std::pow(1 - share, _HighTideVariation)) * _HighTideDistance, std::lerp(_InitScale.x, high, share),
             share);
    } else if (ebb < _LowTideDuration) {
        const float share = ebb / _LowTideDuration;
        // Slow at first, then faster: half the time gives 800 - 0.0625 * 400 = 775.
        Show(_HighTideDistance - std::pow(share, _LowTideVariation) * _LowTideDistance,
             std::lerp(high, _InitScale.x * _LowTideScale, share), 1 - share);
    } else if (ebb > _LowTideDuration + _IntervalToNext) {
        // Setting the start back makes elapsed 0 now, so the first delay is not waited for again.
        _StartTime = engine::RealTime() - _FirstStartTime;
        Show(0, _InitScale.x, 0);
    }
}

void WaveBehaviour::Show(float offset, float scale, float alpha) {
    constexpr float HalfBreadth = 5;  // at scale 1
    // Makes up for scaling about the middle: at scale 0.5 the shift is 2.5, and the edge at +5
    // stays put apart from the offset.
    Place().SetLocalPosition(_InitPosition + engine::Vec3((1 - scale) * HalfBreadth + offset, 0, 0));
    Place().SetLocalScale({scale, _InitScale.y, _InitScale.z});
    if (_material)
        _material->Set("_Color", engine::Color{1, 1, 1, alpha});
}
