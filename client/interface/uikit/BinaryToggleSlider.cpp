/*
 * Drives a switch whose knob stands at a ratio from 0 to 1 and counts as on above one half.
 * Clicks, drags and Set end in MoveTo, which applies the ratio to the tweeners and the icon and
 * announces a change. An animated Set runs Snap and remembers its goal in _snapTarget, so that a
 * new movement can cancel it and OnDisable can finish it. Suppression stops the touch handlers,
 * but not Set or SetRatio.
 */
#include "uikit/BinaryToggleSlider.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Tweener.h"
#include "engine/ui/Widget.h"
#include "ui/UISound.h"

REFLECT_COMPONENT(BinaryToggleSlider, engine::Component,
                  FIELDS(_visualIcon, _sliderPadding, _animationDuration, _isHorizontal, _tweeners), CALLS())

using engine::Vec2;
using engine::ui::TouchRouter;

engine::ui::Widget* BinaryToggleSlider::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

void BinaryToggleSlider::Set(float targetRatio, bool sendEvent, bool playAnimation) {
    StopSnap();
    if (playAnimation && IsActive())
        _snapSequence.Start(*this, Snap(*(_snapTarget = targetRatio)));
    else
        MoveTo(targetRatio);
    // Listeners hear the goal at once, while the knob may still be moving, and even if the value
    // stays the same.
    if (sendEvent)
        ValueChanged(targetRatio > 0.5f);
}

void BinaryToggleSlider::SetRatio(float ratio) {
    StopSnap();
    MoveTo(ratio);
}

// Routine and goal go together: a goal left behind would let OnDisable move the knob to a place
// already abandoned.
void BinaryToggleSlider::StopSnap() {
    _snapSequence.Stop();
    _snapTarget.reset();
}

// A window that closes while the knob is on its way finds it at the end of it.
void BinaryToggleSlider::OnDisable() {
    if (const auto target = std::exchange(_snapTarget, std::nullopt))
        MoveTo(*target);
}

void BinaryToggleSlider::MoveTo(float ratio) {
    const float before = std::exchange(_ratio, std::clamp(ratio, 0.0f, 1.0f));
    for (engine::ui::Tweener* tweener : _tweeners)
        if (tweener)
            tweener->Sample(_ratio, true);
    if (const engine::ui::Widget* widget = _visualIcon ? Widget() : nullptr) {
        const engine::Rect area = widget->LocalRect();
        const int axis = _isHorizontal ? 0 : 1;
        const float from = area.Min()[axis] + _sliderPadding, to = area.Max()[axis] - _sliderPadding;
        engine::Vec3 position = _visualIcon->Place().LocalPosition();
        // An area from -50 to 50 with a padding of 10 leaves -40 to 40, so a ratio of 0.25 lies at
        // -20.
        position[axis] = from + (to - from) * _ratio;
        _visualIcon->Place().SetLocalPosition(position);
    }
    if (_ratio != before)
        ValueRatioChanged(_ratio);
}

// Fast at first, then slower: each step covers a growing share of what is left.
engine::Routine BinaryToggleSlider::Snap(float target) {
    const float duration = _animationDuration;
    for (float elapsed = 0; elapsed < duration; elapsed += engine::Time::Delta) {
        // From 0 to 1 in one second, with frames of 0.25, the ratio runs 0, 0.25, 0.625, 0.90625;
        // the last MoveTo sets 1.
        MoveTo(_ratio + (target - _ratio) * elapsed / duration);
        co_await engine::NextFrame();
    }
    _snapTarget.reset();
    MoveTo(target);
}

float BinaryToggleSlider::RatioUnderTouch() const {
    const engine::ui::Widget* widget = Widget();
    if (!widget)
        return _ratio;
    const engine::Rect area = widget->LocalRect();
    // The lower bound of 1 keeps an area without extent from dividing by zero. The share can lie
    // outside 0 to 1; MoveTo clamps it.
    const Vec2 share =
        (TouchRouter::ScreenToLocal(TouchRouter::LastPosition, Place()) - area.Min()) / glm::max(area.Size(), Vec2(1));
    return _isHorizontal ? share.x : share.y;
}

void BinaryToggleSlider::OnClick() {
    if (_suppressed)
        return;
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
    Set(Value() ? 0 : 1, true, true);
}

void BinaryToggleSlider::OnDrag(Vec2) {
    if (_suppressed)
        return;
    _isDraged = true;
    SetRatio(RatioUnderTouch());
}

void BinaryToggleSlider::OnPress(bool isDown) {
    if (_suppressed)
        return;
    // Only letting go after a drag snaps: at 0.6 to 1, at exactly 0.5 to 0. A new press merely
    // clears the mark.
    if (std::exchange(_isDraged, false) && !isDown)
        Set(RatioUnderTouch() > 0.5f ? 1 : 0, true, true);
}

void BinaryToggleSlider::SetSuppressed(bool isSuppressed) {
    _suppressed = isSuppressed;
    if (engine::ui::Widget* widget = Widget())
        widget->SetAlpha(isSuppressed ? 0.5f : 1);
}
