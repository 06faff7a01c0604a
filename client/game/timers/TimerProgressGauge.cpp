/*
 * Draws the time left in two ways: sprite and arrow follow the ratio smoothly, while the label
 * changes by whole seconds. InitGauge sets the starting look, and EndedGauge fades the widget out
 * and returns true once nothing is to be seen.
 */
#include "timers/TimerProgressGauge.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "text/TimedeltaFormatter.h"

REFLECT_COMPONENT(TimerProgressGauge, ProgressGauge, FIELDS(_upperSprite, _tickArrow, _timeLabel), CALLS())
REFLECT_COMPONENT(UnknownSinceProgressGauge, TimerProgressGauge, FIELDS(), CALLS())

void TimerProgressGauge::InitGauge() {
    _prevRemainTick = -1;
    if (_upperSprite)
        _upperSprite->SetFillAmount(1);
    if (_tickArrow)
        _tickArrow->Place().SetLocalEulerAngles(engine::Vec3(0));
}

void TimerProgressGauge::DrawGauge(float ratio) {
    constexpr int AlertTime = 10;  // in the last seconds it pulses
    const float remain = RemainTime();
    // Rounded up, so 3.2 seconds read as 4 and 0 appears only when the time is over.
    const int remainTick = static_cast<int>(std::ceil(remain));
    if (std::exchange(_prevRemainTick, remainTick) != remainTick && _timeLabel)
        _timeLabel->SetText(GetLabelText(remainTick));
    if (_upperSprite)
        _upperSprite->SetFillAmount(1 - ratio);
    if (_tickArrow)
        _tickArrow->Place().SetLocalEulerAngles({0, 0, -360 * ratio});
    // Alpha swings between 1 and 0.5 once a second. It begins with 9 seconds left, where the
    // cosine is 1, so there is no jump; at 8.5 it is 0.5.
    if (remainTick < AlertTime)
        Widget().SetAlpha(0.75f + 0.25f * std::cos(2 * std::numbers::pi_v<float> * (AlertTime - remain)));
}

bool TimerProgressGauge::EndedGauge(float seconds) {
    constexpr float HideTime = 0.5f;
    Widget().SetAlpha(std::clamp(1 - seconds / HideTime, 0.0f, 1.0f));
    return seconds >= HideTime;
}

std::string TimerProgressGauge::GetLabelText(int remainTick) const {
    return L10N::TimedeltaFormatter::FormatTimedelta(remainTick, 2, "sec");
}
