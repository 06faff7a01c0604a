/*
 * Runs one floating gauge from the start of a timer to the end of its closing animation. Play
 * starts the coroutine Run, which waits for the timer's begin, draws its ratio frame by frame and
 * then lets the subclass draw the ending. A run closes in End, whether the timer is over, the
 * target has vanished or the component is disabled, and Ended tells the owner.
 */
#include "timers/gauges/ProgressGauge.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"

REFLECT_COMPONENT(ProgressGauge, engine::Component, FIELDS(), CALLS())

engine::ui::Widget& ProgressGauge::Widget() {
    return Object().GetOrAdd<engine::ui::Widget>();
}

void ProgressGauge::SetFadeInWidget(engine::ui::Widget& widget) {
    _fadeInWidget = &widget;
}

void ProgressGauge::Play(const TimerData::TimerPtr& timer) {
    // Read before _timer is replaced. If the old timer still runs, Run just picks up the new one;
    // if the gauge was drawing its ending, the routine starts afresh, without a second OnStart.
    const bool isEnding = !IsTimerAlive();
    _timer = timer;
    if (_isPlayRoutine && !isEnding)
        return;
    if (!_target && PlayerBehavior::LocalPlayer)
        _target = &PlayerBehavior::LocalPlayer->Object();
    _fadeInWidget = &Widget();
    if (!std::exchange(_isPlayRoutine, true))
        OnStart();
    _routine.Start(*this, Run());
}

void ProgressGauge::SetTarget(engine::SceneObject* target) {
    _target = target;
    _hasTarget = target;
    Reposition();
    OnChangeTarget(target);
}

void ProgressGauge::SetTarget(engine::SceneObject* target, const engine::Vec3& offset) {
    _positionOffset = offset;
    SetTarget(target);
}

void ProgressGauge::SetOffset(const engine::Vec3& offset) {
    _positionOffset = offset;
    Reposition();
}

void ProgressGauge::Reposition() {
    // Only a target given to SetTarget ends the gauge by vanishing. The local player that Play
    // falls back on leaves _hasTarget false, so the gauge then stays where it was.
    if (_target)
        Place().SetLocalPosition(MainCamera::WorldToUIPos(_target->Place().Position() + _positionOffset));
    else if (_hasTarget)
        End();
}

engine::Routine ProgressGauge::Run() {
    constexpr float FadeInSpeed = 2;
    InitGauge();
    Reposition();
    _fadeInWidget->SetAlpha(0);
    while (IsTimerAlive() && TimerData::Timer::Now() < _timer->Since()) {
        co_await engine::NextFrame();
        if (!IsTimerAlive()) {
            End();
            co_return;
        }
    }
    co_await engine::NextFrame();

    SetPlaying(true);
    for (float shown = 0; IsTimerAlive(); co_await engine::NextFrame()) {
        shown += engine::Time::Delta;
        _fadeInWidget->SetAlpha(std::min(shown * FadeInSpeed, 1.0f));
        DrawGauge(_timer->Ratio());
        Reposition();
    }
    if (_timer)
        DrawGauge(_timer->Ratio());  // a timer stops between two frames: its end is still to be drawn
    SetPlaying(false);
    for (float ending = 0; !EndedGauge(ending); ending += engine::Time::Delta) {
        Reposition();
        co_await engine::NextFrame();
    }
    End();
}

void ProgressGauge::SetPlaying(bool isPlaying) {
    if (std::exchange(_isPlaying, isPlaying) != isPlaying)
        isPlaying ? OnPlay() : OnStop();
}

void ProgressGauge::End() {
    // Cleared first, so a handler of Ended that disables the gauge, and so comes back here through
    // OnDisable, finds nothing left to do.
    if (!std::exchange(_isPlayRoutine, false))
        return;
    SetPlaying(false);
    _target = nullptr;
    _hasTarget = false;
    _positionOffset = UsualOffset;
    OnEnd();
    Ended(*this);
}

void ProgressGauge::OnDisable() {
    End();
}
