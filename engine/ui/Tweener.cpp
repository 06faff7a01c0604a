/*
 * Advances a factor between 0 and 1 while the component is enabled, bends it by an easing curve
 * and hands the result to Apply of the derived class. OnEnable reads the clock from which the
 * delay counts, and OnFrame adds the share of Duration that has passed since the last reading.
 * Both readings must come from the same clock, so a change of UseRealTime needs OnEnable again.
 */
#include "engine/ui/Tweener.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

REFLECT_ENUM(TweenStyle, Once, Loop, PingPong)
REFLECT_ENUM(TweenMethod, Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut)
REFLECT_COMPONENT(Tweener, Component, FIELDS(Duration, Delay, Style, Method, UseRealTime, Finished),
                  CALLS(PlayForward, PlayReverse, ResetToBeginning))

namespace {

// A ball that falls to 1 and bounces three times.
float Bounced(float factor) {
    // The pieces meet at about 1, not exactly: 7.5685 * 0.363636 * 0.363636 is 1.0008, so Apply
    // must bear a factor slightly above 1.
    constexpr float Gravity = 7.5685f;
    if (factor < 0.363636f)
        return Gravity * factor * factor;
    if (factor < 0.727272f)
        return Gravity * (factor - 0.545454f) * (factor - 0.545454f) + 0.75f;
    if (factor < 0.909090f)
        return Gravity * (factor - 0.818181f) * (factor - 0.818181f) + 0.9375f;
    return Gravity * (factor - 0.954545f) * (factor - 0.954545f) + 0.984375f;
}

float Eased(TweenMethod method, float factor) {
    constexpr float Pi = std::numbers::pi_v<float>;
    if (factor <= 0 || factor >= 1)
        return factor <= 0 ? 0.0f : 1.0f;  // every curve ends exactly
    switch (method) {
        case TweenMethod::EaseIn:
            return 1 - std::sin(Pi / 2 * (1 - factor));
        case TweenMethod::EaseOut:
            return std::sin(Pi / 2 * factor);
        case TweenMethod::EaseInOut:
            return factor - std::sin(2 * Pi * factor) / (2 * Pi);
        case TweenMethod::BounceIn:
            return Bounced(factor);
        case TweenMethod::BounceOut:
            return 1 - Bounced(1 - factor);
        default:
            return factor;
    }
}
}

void Tweener::Sample(float factor, bool isFinished) {
    Apply(Eased(Method, std::clamp(factor, 0.0f, 1.0f)), isFinished);
}

void Tweener::Play(bool isReverse) {
    _isReverse = isReverse;
    SetEnabled(true);
}

void Tweener::ResetToBeginning() {
    Factor = _isReverse ? 1.0f : 0.0f;
    // Reads the clock anew for a tween that is already playing too, so the delay counts again from
    // now.
    if (IsActive())
        OnEnable();
    Sample(Factor, false);
}

void Tweener::Start(float duration) {
    Duration = duration;
    Factor = 0;
    Delay = 0;
    Style = TweenStyle::Once;
    Method = TweenMethod::Linear;
    UseRealTime = false;
    Finished.Clear();
    _isReverse = false;
    SetStartToCurrentValue();
    SetEnabled(true);
    if (IsActive())
        OnEnable();
}

void Tweener::OnEnable() {
    _last = UseRealTime ? RealTime() : Time::Now;
    _enabledAt = _last;
}

void Tweener::OnFrame() {
    const double now = UseRealTime ? RealTime() : Time::Now;
    const double startsAt = _enabledAt + Delay;
    // Counts from the end of the delay if that came after the last reading. Enabled at 0 with a
    // Delay of 0.5, readings at 0.4 and 0.6 give 0.1, not 0.2.
    const auto elapsed = static_cast<float>(now - std::max(_last, startsAt));
    _last = now;
    if (now < startsAt)
        return;
    // Without a duration one step covers the whole way, and every style then ends in the branch
    // that finishes.
    const float step = Duration > 0 ? std::max(elapsed, 0.0f) / Duration : 1;
    Factor += _isReverse ? -step : step;

    if (Style == TweenStyle::Loop && Duration > 0) {
        // Keeps the fraction in both directions: 1.25 becomes 0.25, and -0.25 in reverse becomes
        // 0.75.
        Factor -= std::floor(Factor);
    } else if (Style == TweenStyle::PingPong && Duration > 0) {
        // One way there and back is 2 long; the second half runs in reverse.
        const float way = (_isReverse ? 2 - Factor : Factor);
        // Forward at 1.2, within is 1.2, so it turns round at 0.8. In reverse at -0.1, way is 2.1
        // and within 0.1, so it goes forward again from 0.1.
        const float within = way - 2 * std::floor(way / 2);
        _isReverse = within > 1;
        Factor = _isReverse ? 2 - within : within;
    } else if (_isReverse ? Factor <= 0 : Factor >= 1) {
        Factor = _isReverse ? 0.0f : 1.0f;
        Sample(Factor, true);
        // Disabled before Finished is raised, so a listener that plays the tween again is not
        // switched off afterwards.
        SetEnabled(false);
        return Finished();
    }
    Sample(Factor, false);
}
}
