/*
 * Fades a curtain's widget in and out and reports its state. The fades are routines that change
 * only the alpha, once a frame; calling SetState around them is left to derived classes.
 */
#include "uikit/LoadingCurtainBase.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Widget.h"

REFLECT_COMPONENT(LoadingCurtainBase, engine::Component, FIELDS(Duration), CALLS())

engine::ui::Widget* LoadingCurtainBase::Widget() {
    if (!_widget)
        _widget = Object().Get<engine::ui::Widget>();
    return _widget;
}

void LoadingCurtainBase::SetState(LoadingState state) {
    _state = state;
    // The state is stored first, so a listener that reads State sees the new one.
    if (StateChanged)
        StateChanged(state);
}

engine::Routine LoadingCurtainBase::Fadein() {
    // With 0.5 seconds and frames of 0.2 the alpha runs 0, 0.4, 0.8, and the line after the loop
    // sets the final 1. A Duration of 0 skips the loop and its division.
    for (float remaining = Duration; remaining > 0; remaining -= engine::Time::Delta) {
        if (Widget())
            Widget()->SetAlpha(std::clamp(1 - remaining / Duration, 0.0f, 1.0f));
        co_await engine::NextFrame();
    }
    if (Widget())
        Widget()->SetAlpha(1);
}

engine::Routine LoadingCurtainBase::Fadeout() {
    for (float remaining = Duration; remaining > 0; remaining -= engine::Time::Delta) {
        if (Widget())
            Widget()->SetAlpha(std::clamp(remaining / Duration, 0.0f, 1.0f));
        co_await engine::NextFrame();
    }
    if (Widget())
        Widget()->SetAlpha(0);
}
