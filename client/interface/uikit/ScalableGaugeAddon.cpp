/*
 * Turns touches and scroll steps into a value within bounds and shows it as the length of
 * _gaugeContent against the track, the widget on its own object. Each input ends in Set, which
 * clamps the value, stops a running animation, draws or animates the fill and then tells listeners
 * if asked.
 */
#include "uikit/ScalableGaugeAddon.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Widget.h"

REFLECT_COMPONENT(ScalableGaugeAddon, engine::Component,
                  FIELDS(_aniTime, _scrollSensitivity, _gaugeContent, _isHorizontal), CALLS())

using engine::Vec2;
using engine::ui::TouchRouter;
using engine::ui::Widget;

void ScalableGaugeAddon::Init(float minRatio, float maxRatio, float ratio) {
    // The bounds come first because Set clamps to them; ratio is a value between them, not a
    // share.
    _min = minRatio;
    _max = maxRatio;
    Set(ratio, false, false);
}

// Bounds of 1 and 3 with a value of 1.5 give 0.25; equal bounds give 0 instead of a division by
// zero.
float ScalableGaugeAddon::Ratio() const {
    return _max > _min ? (_value - _min) / (_max - _min) : 0;
}

float ScalableGaugeAddon::Set(float value, bool raiseEvent, bool playAnimation) {
    _value = std::max(_min, std::min(value, _max));
    _animatedSequence.Stop();
    if (playAnimation && IsActive())
        _animatedSequence.Start(*this, AnimateFill());
    else
        Fill(Ratio());
    if (raiseEvent)
        ValueChanged(_value);
    return _value;
}

void ScalableGaugeAddon::OnDisable() {
    // Sets the final length, so that an animation cut short does not leave the bar part of the
    // way.
    Fill(Ratio());
}

void ScalableGaugeAddon::Fill(float ratio) {
    const auto* track = Object().Get<Widget>();
    if (!track || !_gaugeContent)
        return;
    if (_isHorizontal)
        _gaugeContent->SetWidth(static_cast<int>(ratio * static_cast<float>(track->Width())));
    else
        _gaugeContent->SetHeight(static_cast<int>(ratio * static_cast<float>(track->Height())));
}

engine::Routine ScalableGaugeAddon::AnimateFill() {
    const auto* track = Object().Get<Widget>();
    if (!track || !_gaugeContent)
        co_return;
    const auto shareOf = [this](const Widget& widget) {
        return static_cast<float>(_isHorizontal ? widget.Width() : widget.Height());
    };
    float shown = shareOf(*_gaugeContent) / std::max(shareOf(*track), 1.0f);
    for (float time = 0; time < _aniTime; time += engine::Time::Delta) {
        // Each frame closes a growing part of the gap that is left: with _aniTime at 0.7, half of
        // it at 0.35. Some gap can remain, so the last Fill sets the exact length.
        shown += (Ratio() - shown) * time / _aniTime;
        Fill(shown);
        co_await engine::NextFrame();
    }
    Fill(Ratio());
}

void ScalableGaugeAddon::FollowTouch() {
    const auto* track = Object().Get<Widget>();
    if (!track)
        return;
    const engine::Rect area = track->LocalRect();
    // A touch 50 from the left of a track 200 wide gives 0.25. Touches outside give less than 0 or
    // more than 1, which Set clamps.
    const Vec2 share =
        (TouchRouter::ScreenToLocal(TouchRouter::LastPosition, Place()) - area.Min()) / glm::max(area.Size(), Vec2(1));
    Set(_min + (_isHorizontal ? share.x : share.y) * (_max - _min), true, false);
}

void ScalableGaugeAddon::OnPress(bool isDown) {
    if (isDown)
        FollowTouch();
}
void ScalableGaugeAddon::OnDrag(Vec2) {
    FollowTouch();
}
void ScalableGaugeAddon::OnScroll(float steps) {
    Set(_value + _scrollSensitivity * steps, true, false);
}
