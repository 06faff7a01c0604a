/*
 * Covers the screen with a colour, runs the callback once the fade-in is complete, and fades away.
 */
#include "uikit/curtains/TransitionCurtain.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/ui/TextureWidget.h"

REFLECT_COMPONENT(TransitionCurtain, LoadingCurtainBase, FIELDS(_transitionCurtain), CALLS())

void TransitionCurtain::ShowRoutine(float duration, const engine::Color& curtainColor, std::function<void()> callback) {
    Duration = duration;
    if (_transitionCurtain)
        _transitionCurtain->SetColor(curtainColor);
    // A change still under way is dropped, along with its callback if that has not run yet;
    // otherwise two routines would set the alpha.
    StopAllRoutines();
    StartRoutine(Change(std::move(callback)));
}

engine::Routine TransitionCurtain::Change(std::function<void()> callback) {
    SetState(LoadingState::Open);
    co_await Fadein();
    if (callback)
        callback();
    co_await FadeAway();
}
