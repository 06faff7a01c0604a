/*
 * Keeps a curtain with a place and a year in front of the scene for long enough to read it, then
 * fades it out. OnEnable starts Show, which runs the whole course as one routine: a warning first
 * if the prologue starts on mobile data, then the title, the wait and the fade. _isTap links the
 * touch handler to WaitForTap.
 */
#include "prologue/PrologueLoadingCurtain.h"

#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchRouter.h"
#include "prologue/ConditionalText.h"
#include "text/T.h"

using engine::ui::TouchRouter;
using L10N::T;

REFLECT(PrologueLoadingCurtain::YearInfo, Parent, Title, Year)
REFLECT_COMPONENT(PrologueLoadingCurtain, LoadingCurtainBase, FIELDS(_yearInfo, _downloadWarning), CALLS())

namespace {
constexpr float ReadingTime = 2, LongestWaitForTap = 3;  // seconds

void SetShown(engine::ui::Widget* widget, bool isShown) {
    if (widget)
        widget->Object().SetActive(isShown);
}
}

void PrologueLoadingCurtain::OnEnable() {
    TouchRouter::Pressed.Add(*this, [this](engine::SceneObject*, bool) { _isTap = true; });
    _isTap = false;
    StartRoutine(Show());
    SetState(LoadingState::Open);
}

void PrologueLoadingCurtain::OnDisable() {
    TouchRouter::Pressed.Remove(*this);
}

// In the prologue the title stays for 2 seconds and then up to 3 more, until a tap. Outside it the
// world's chunks are awaited in between; if they fail, the routine ends there and doesn't fade the
// curtain.
engine::Routine PrologueLoadingCurtain::Show() {
    const bool isPrologue = Session::IsPrologueMode();
    if (Widget())
        Widget()->SetAlpha(1);
    if (isPrologue && engine::Platform::Current().IsOnMobileData)
        co_await WarnOfMobileData();

    SetShown(_downloadWarning, false);
    SetShown(_yearInfo.Parent, true);
    if (_yearInfo.Title)
        _yearInfo.Title->SetText(isPrologue ? T::_("지구") : T::_("미지의 땅"));
    if (_yearInfo.Year)
        _yearInfo.Year->SetText(isPrologue ? ConditionalText::Format(T::_("서기 {year}년"))
                                           : std::string(T::_("연도 불명")));
    co_await engine::Seconds(ReadingTime);
    if (!isPrologue) {
        co_await WaitForChunkLoading();
        if (IsChunkLoadFailed)
            co_return;
    }
    co_await WaitForTap();
    co_await FadeAway();
}

engine::Routine PrologueLoadingCurtain::WarnOfMobileData() {
    SetShown(_downloadWarning, true);
    SetShown(_yearInfo.Parent, false);
    co_await engine::Seconds(ReadingTime);
    co_await WaitForTap();
    // Alpha falls by the seconds passed, so a full warning is gone in about one second at any
    // frame rate.
    while (_downloadWarning && _downloadWarning->Alpha() > 0) {
        _downloadWarning->SetAlpha(_downloadWarning->Alpha() - engine::Time::Delta);
        co_await engine::NextFrame();
    }
}

engine::Routine PrologueLoadingCurtain::WaitForTap() {
    // Taps made during the reading time don't count; without this an early one would end the wait
    // at once.
    _isTap = false;
    for (float remaining = LongestWaitForTap; remaining > 0 && !_isTap; remaining -= engine::Time::Delta)
        co_await engine::NextFrame();
}
