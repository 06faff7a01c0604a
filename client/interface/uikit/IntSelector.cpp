/*
 * Keeps a number within bounds and steps it by two buttons. A press goes through Hold to Step,
 * which changes the value and sets the time of the next step; OnFrame repeats Step while the
 * button stays held. The setters end in Refresh, which clamps the value and updates buttons and
 * label, but ValueChanged is called from SetValue alone.
 */
#include "uikit/IntSelector.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(IntSelector, engine::Component, FIELDS(_up, _down, _label, _interval, _format), CALLS())

REFLECT_COMPONENT(IntSelectPopup, engine::Component, FIELDS(), CALLS())

using engine::ui::EventListener;

IntSelector* IntSelector::Current = nullptr;

void IntSelector::OnCreate() {
    if (_up)
        EventListener::Get(*_up).Pressed.Add(*this,
                                             [this](engine::SceneObject*, bool isDown) { Hold(_upButton, isDown, 1); });
    if (_down)
        EventListener::Get(*_down).Pressed.Add(
            *this, [this](engine::SceneObject*, bool isDown) { Hold(_downButton, isDown, -1); });
}

void IntSelector::OnEnable() {
    // A button held while the selector was disabled does not go on stepping afterwards.
    _upButton = _downButton = {};
}

void IntSelector::Hold(Button& button, bool isDown, int direction) {
    // Press and release both restore the first interval and stop the repeating; a press then steps
    // at once.
    button = {};
    if (isDown)
        Step(button, direction);
}

void IntSelector::Step(Button& button, int direction) {
    // The pauses shrink by a fifth: 0.2 s, 0.16 s, 0.128 s. The time must be set before SetValue,
    // since Refresh clears it at a bound.
    button.NextAt = engine::Time::Now + button.Interval;
    button.Interval *= 0.8f;
    // Reckoned in 64 bits, so a step near the limits of int is clamped instead of overflowing. An
    // interval below 1 counts as 1.
    const std::int64_t next = _value + std::int64_t{direction} * std::max(_interval, 1);
    SetValue(static_cast<int>(
        std::clamp<std::int64_t>(next, std::numeric_limits<int>::min(), std::numeric_limits<int>::max())));
}

void IntSelector::OnFrame() {
    if (_upButton.NextAt > 0 && _upButton.NextAt < engine::Time::Now)
        Step(_upButton, 1);
    if (_downButton.NextAt > 0 && _downButton.NextAt < engine::Time::Now)
        Step(_downButton, -1);
}

void IntSelector::SetValue(int value) {
    const bool hasChanged = std::exchange(_value, value) != value;
    Refresh();
    if (!hasChanged || !ValueChanged)
        return;
    // A handler may set another selector, which becomes Current meanwhile; the former one is put
    // back afterwards, also when the handler throws.
    IntSelector* before = std::exchange(Current, this);
    try {
        ValueChanged();
    } catch (...) {
        Current = before;
        throw;
    }
    Current = before;
}

void IntSelector::Set(int value) {
    Set(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

void IntSelector::Set(int value, int min, int max) {
    _value = value;
    _min = min;
    _max = max;
    Refresh();
}

void IntSelector::SetMin(int min) {
    _min = min;
    Refresh();
}

void IntSelector::SetMax(int max) {
    _max = max;
    Refresh();
}

void IntSelector::Allow(engine::SceneObject* object, bool isAllowed) {
    // A button with a Selectable stays visible but suppressed; one without is switched off as an
    // object.
    if (auto* button = object ? object->Get<Selectable>() : nullptr)
        button->SetSuppressed(!isAllowed);
    else if (object)
        object->SetActive(isAllowed);
}

void IntSelector::Refresh() {
    // The lower bound is applied last and wins: with a minimum of 5 and a maximum of 3 any value
    // becomes 5, and neither button is allowed.
    _value = std::max(_min, std::min(_value, _max));
    const bool canRise = _value<_max, canFall = _value> _min;
    Allow(_up, canRise);
    Allow(_down, canFall);
    if (!canRise)
        _upButton = {};
    if (!canFall)
        _downButton = {};
    UIUtility::SetLabelText(_label, L10N::T::Format(_format.empty() ? "{0}" : _format, _value));
}
