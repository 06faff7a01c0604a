/*
 * Fades in when enabled, then polls the state once a frame, so a Close during the fade-in still
 * lets it finish before the fade-out.
 */
#include "uikit/curtains/BlankLoadingCurtain.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"

REFLECT_COMPONENT(BlankLoadingCurtain, LoadingCurtainBase, FIELDS(), CALLS(Close))

void BlankLoadingCurtain::OnEnable() {
    SetState(LoadingState::Open);
    StartRoutine(Cover());
}

engine::Routine BlankLoadingCurtain::Cover() {
    co_await Fadein();
    while (State() == LoadingState::Open)
        co_await engine::NextFrame();
    co_await Fadeout();
    SetState(LoadingState::Closed);
}
