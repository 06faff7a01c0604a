/*
 * Applies the look of a selectable's state to one widget through five separate channels: colour,
 * scale, two ways of playing tweens, and activity. For each channel SetState calls Take, which has
 * TryGetState find the look that serves it and skips the work if that look is already shown.
 * Colour and scale come first because they stop the tweens started earlier; tweens started further
 * down in the same call keep running.
 */
#include "uikit/ButtonState.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"

namespace ButtonState {

REFLECT_FLAGS(UseState, None, Color, Scale, Tweener, TweenerMod, Active)
REFLECT(State, Use, Color, Scale, IsForward, IsActive)
REFLECT(ButtonState, _widget, _base, _press, _select, _disable, _hover, _colorState, _scaleState, _tweenerState,
        _tweenerModState, _activeState, _tintChanged, _tweeners, _tint)

void ButtonState::SetTint(const engine::Color& tint) {
    // The flag stays up until SetState next applies a colour, even if a later call passes the same
    // tint again.
    _tintChanged |= tint != _tint;
    _tint = tint;
}

const State& ButtonState::RecordOf(Look look) const {
    switch (look) {
        case Look::Select:
            return _select;
        case Look::Press:
            return _press;
        case Look::Suppress:
            return _disable;
        case Look::Hover:
            return _hover;
        case Look::Normal:
            break;
    }
    return _base;
}

// Select falls back to Press and then to Normal, Suppress and Hover straight to Normal. Press has
// no fallback: if it does not define the channel the result is false. When _press defines only
// Color, for example, a press changes the colour and leaves the scale as the look before it set
// it.
bool ButtonState::TryGetState(Look state, UseState channel, Look& resolved) const {
    resolved = Look::Normal;
    switch (state) {
        case Look::Select:
            resolved = _select.Has(channel) ? Look::Select : _press.Has(channel) ? Look::Press : Look::Normal;
            return true;
        case Look::Press:
            resolved = Look::Press;
            return _press.Has(channel);
        case Look::Suppress:
        case Look::Hover:
            if (RecordOf(state).Has(channel))
                resolved = state;
            return true;
        case Look::Normal:
            break;
    }
    return true;
}

bool ButtonState::Take(Look state, UseState channel, Look& shown, bool isForced) {
    Look resolved;
    // Forcing lets a look through that is already shown, which a changed tint needs to become
    // visible.
    if (!TryGetState(state, channel, resolved) || (resolved == shown && !isForced))
        return false;
    shown = resolved;
    return true;
}

void ButtonState::SetState(Look state) {
    if (!_widget)
        return;
    if (Take(state, UseState::Color, _colorState, _tintChanged)) {
        _tintChanged = false;
        TweenerOff();
        const engine::Color& color = RecordOf(_colorState).Color;
        // The tint multiplies each component: a red of 0.8 under a tint of 0.5 gives 0.4, and a
        // tint of 1 changes nothing.
        _widget->SetColor({color.R * _tint.R, color.G * _tint.G, color.B * _tint.B, color.A * _tint.A});
    }
    if (Take(state, UseState::Scale, _scaleState)) {
        TweenerOff();
        const State& record = RecordOf(_scaleState);
        // The look may be Normal merely as a fallback, without defining a scale. The widget then
        // goes to scale 1, whatever the record holds.
        _widget->Place().SetLocalScale(record.Has(UseState::Scale) ? record.Scale : engine::Vec3(1));
    }
    if (Take(state, UseState::Tweener, _tweenerState)) {
        _tweeners = RecordOf(_tweenerState).Has(UseState::Tweener) ? Tweeners()
                                                                   : std::vector<engine::Ref<engine::ui::Tweener>>();
        for (const auto& tweener : _tweeners) {
            tweener->ResetToBeginning();
            tweener->PlayForward();
        }
    }
    if (Take(state, UseState::TweenerMod, _tweenerModState)) {
        const State& record = RecordOf(_tweenerModState);
        _tweeners = record.Has(UseState::TweenerMod) ? Tweeners() : std::vector<engine::Ref<engine::ui::Tweener>>();
        for (const auto& tweener : _tweeners) {
            // The starting point, 0 for forward and 1 for reverse, is sampled at once, so the
            // tween plays from there and not from where an earlier one stopped.
            tweener->Factor = record.IsForward ? 0.0f : 1.0f;
            tweener->Sample(tweener->Factor, false);
            record.IsForward ? tweener->PlayForward() : tweener->PlayReverse();
        }
    }
    // There is no default here as there is for scale: if the look found does not define Active,
    // the object stays as it is.
    if (Take(state, UseState::Active, _activeState) && RecordOf(_activeState).Has(UseState::Active))
        _widget->Object().SetActive(RecordOf(_activeState).IsActive);
}

std::vector<engine::Ref<engine::ui::Tweener>> ButtonState::Tweeners() const {
    std::vector<engine::Ref<engine::ui::Tweener>> found;
    for (const auto& component : _widget->Object().Components())
        if (auto* tweener = dynamic_cast<engine::ui::Tweener*>(component.get()))
            found.emplace_back(tweener);
    return found;
}

// A colour or scale that is set ends what the look before it had set in motion.
void ButtonState::TweenerOff() {
    // The list is emptied as it is taken, so when colour and scale both change in one call the
    // second pass finds nothing to stop.
    for (const auto& tweener : std::exchange(_tweeners, {}))
        if (tweener)
            tweener->SetEnabled(false);
}

ButtonState ButtonState::Make(engine::ui::Widget& widget) {
    ButtonState made;
    made._widget = &widget;
    const State own{.Color = widget.Color(), .Scale = widget.Place().LocalScale()};
    made._base = made._press = made._select = made._disable = made._hover = own;
    // Select reaches this colour through Press, and Suppress and Hover through Normal. Press has
    // to define it itself, since it has no fallback and a tint changed during a press would not
    // show.
    made._base.Use = made._press.Use = UseState::Color;
    return made;
}
}
