#pragma once

#include "core/CoroutineBinder.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "timers/Timer.h"

namespace engine::ui {
class Widget;
}

// Floats over something in the world, at first over the local player, and shows how far a timer has run.
class ProgressGauge : public engine::Component {
public:
    static constexpr engine::Vec3 UsualOffset{0, 220, 0};  // in the world, from the target's place

    engine::Signal<ProgressGauge&> Ended;

    void Play(const TimerData::TimerPtr& timer);  // a gauge that runs goes on with the new one
    void SetTarget(engine::SceneObject* target);  // when that is gone, the gauge ends
    void SetTarget(engine::SceneObject* target, const engine::Vec3& offset);
    void SetOffset(const engine::Vec3& offset);

    const TimerData::TimerPtr& Timer() const { return _timer; }
    bool IsTimerAlive() const { return _timer && !_timer->IsStop(); }
    bool IsPlaying() const { return _isPlaying; }  // its timer runs, and it is drawn
    bool IsPlayRoutine() const { return _isPlayRoutine; }
    float RemainTime() const { return _timer->Duration() - (TimerData::Timer::Now() - _timer->Since()); }
    engine::ui::Widget& Widget();
    // What fades in at the start, in place of the whole gauge. Given once it plays.
    void SetFadeInWidget(engine::ui::Widget& widget);

    bool IsPooledGauge = false;  // of the group, which uses it again

    void OnDisable() override;

    REFLECTED_COMPONENT(ProgressGauge)

protected:
    virtual void InitGauge() = 0;
    virtual void DrawGauge(float ratio) = 0;     // may pass 1 while the timer still runs
    virtual bool EndedGauge(float seconds) = 0;  // draws the ending; true when it is over
    virtual void OnStart() {}                    // it waits for the begin of its timer from now on
    virtual void OnPlay() {}
    virtual void OnStop() {}  // its ending follows
    virtual void OnEnd() {}
    virtual void OnChangeTarget(engine::SceneObject* /*target*/) {}

private:
    engine::Routine Run();
    void Reposition();
    void SetPlaying(bool isPlaying);
    void End();

    TimerData::TimerPtr _timer;
    engine::Ref<engine::SceneObject> _target;
    bool _hasTarget = false;
    bool _isPlayRoutine = false;
    bool _isPlaying = false;
    engine::Ref<engine::ui::Widget> _fadeInWidget;
    engine::Vec3 _positionOffset = UsualOffset;
    CoroutineBinder _routine;
};
