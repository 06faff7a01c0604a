/*
 * Runs a timer through Duration and Delay and hands Sample the share of Duration that has passed.
 * With 1 second and a delay of 0.5, a timer of 1.2 gives 1, the held end.
 */
#include "uikit/effects/EffectWidget.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(EffectWidget, engine::ui::Widget, FIELDS(IsLoop, Duration, Delay), CALLS())

void EffectWidget::Play(float ratio) {
    _timer = Duration * ratio;
    MarkChanged();
    SetEnabled(true);
}

void EffectWidget::OnFrame() {
    MarkChanged();
    _timer += engine::Time::Delta;
    const float cycle = Duration + Delay;
    if (_timer <= cycle)
        return;
    // Subtracting instead of resetting carries the overshoot into the next cycle.
    if (IsLoop && cycle > 0)
        _timer -= cycle;
    else if (!IsLoop)
        Stop();
}

void EffectWidget::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    Sample(Duration > 0 ? std::clamp(_timer / Duration, 0.0f, 1.0f) : 1, verts, uvs, colors);
}
