/*
 * While the action runs the bar grows with the ratio; afterwards EndedGauge turns the bar into the
 * flash, then fades the whole widget.
 */
#include "timers/gauges/DefaultProgressGauge.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"

REFLECT_COMPONENT(DefaultProgressGauge, ProgressGauge,
                  FIELDS(_background, _gaugeBar, _finishEffect, _glitterTime, _hideTime), CALLS())

void DefaultProgressGauge::InitGauge() {
    _gaugeBar->SetAlpha(1);
    _finishEffect->SetAlpha(0);
    DrawGauge(0);
}

void DefaultProgressGauge::DrawGauge(float ratio) {
    // The background sets the full length: 200 wide at ratio 0.25 gives 50.
    _gaugeBar->SetWidth(static_cast<int>(static_cast<float>(_background->Width()) * std::clamp(ratio, 0.0f, 1.0f)));
}

bool DefaultProgressGauge::EndedGauge(float seconds) {
    if (seconds < _glitterTime) {
        _gaugeBar->SetAlpha(1 - seconds / _glitterTime);
        _finishEffect->SetAlpha(seconds / _glitterTime);
        return false;
    }
    // With the default times, 0.55 seconds leave half the alpha and 0.8 end it.
    const float left = 1 - (seconds - _glitterTime) / _hideTime;
    Widget().SetAlpha(std::clamp(left, 0.0f, 1.0f));
    return left <= 0;
}
