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
    bool IsPlayRoutine() const { return _isPlayRoutine; }
    float RemainTime() const { return _timer->Duration() - (TimerData::Timer::Now() - _timer->Since()); }
    engine::ui::Widget& Widget();

    void OnDisable() override;

    REFLECTED_COMPONENT(ProgressGauge)

protected:
    virtual void InitGauge() = 0;
    virtual void DrawGauge(float ratio) = 0;     // may pass 1 while the timer still runs
    virtual bool EndedGauge(float seconds) = 0;  // draws the ending; true when it is over

private:
    engine::Routine Run();
    void Reposition();
    void End();

    TimerData::TimerPtr _timer;
    engine::Ref<engine::SceneObject> _target;
    bool _hasTarget = false;
    bool _isPlayRoutine = false;
    engine::Vec3 _positionOffset = UsualOffset;
    CoroutineBinder _routine;
};
