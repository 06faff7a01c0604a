/*
 * Holds the state that curtains report through StateChanged, and the routines that they chain.
 * Fadein and Fadeout change only the alpha; FadeAway puts Closing before the fade-out and Closed
 * after it. WaitForChunkLoading ends either with the terrain ready or with IsChunkLoadFailed set,
 * so a caller has to check that flag before it goes on.
 */
#include "uikit/curtains/LoadingCurtainBase.h"

#include <algorithm>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Widget.h"
#include "text/T.h"
#include "world/TerrainA6.h"

using L10N::T;

REFLECT_COMPONENT(LoadingCurtainBase, engine::Component, FIELDS(Duration), CALLS())

engine::ui::Widget* LoadingCurtainBase::Widget() {
    if (!_widget)
        _widget = Object().Get<engine::ui::Widget>();
    return _widget;
}

void LoadingCurtainBase::SetState(LoadingState state) {
    _state = state;
    if (StateChanged)
        StateChanged(state);
}

engine::Routine LoadingCurtainBase::Fadein() {
    // Time is taken off before the alpha is set, so the last step reaches exactly 1: with 0.5
    // seconds and frames of 0.2, the alphas are 0.4, 0.8 and 1. A Duration of 0 skips the loop and
    // leaves the alpha as it was.
    for (float remaining = Duration; remaining > 0;) {
        remaining -= engine::Time::Delta;
        if (Widget())
            Widget()->SetAlpha(std::clamp(1 - remaining / Duration, 0.0f, 1.0f));
        co_await engine::NextFrame();
    }
}

engine::Routine LoadingCurtainBase::Fadeout() {
    for (float remaining = Duration; remaining > 0;) {
        remaining -= engine::Time::Delta;
        if (Widget())
            Widget()->SetAlpha(std::clamp(remaining / Duration, 0.0f, 1.0f));
        co_await engine::NextFrame();
    }
}

engine::Routine LoadingCurtainBase::FadeAway() {
    SetState(LoadingState::Closing);
    co_await Fadeout();
    SetState(LoadingState::Closed);
}

engine::Routine LoadingCurtainBase::WaitForChunkLoading() {
    constexpr double LongestWait = 60;  // real seconds
    const auto isReady = [] { return !TerrainA6::HasInstance() || TerrainA6::Instance()->IsReady(); };

    IsChunkLoadFailed = false;
    const double start = engine::RealTime();
    while (!isReady()) {
        co_await engine::NextFrame();
        if (engine::RealTime() - start <= LongestWait)
            continue;
        IsChunkLoadFailed = true;
        Session::LastEvictedMsg =
            TerrainA6::IsPlayerInitialized()
                ? T::_("지형 정보를 불러오는데 실패하였습니다.\n화면을 터치 후 다시 시도해 주세요.")
                : T::_("플레이어 정보를 불러오는데 실패하였습니다.\n화면을 터치 후 다시 시도해 주세요.");
        Session::GivenUp();
        co_return;
    }
}
