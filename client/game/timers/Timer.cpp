/*
 * A Timer keeps only a start and an end on the game clock and works out share and remainder when
 * asked, so nothing counts down. It does not end by itself: IsDue merely tells, and somebody has
 * to call Stop, which fires Finished. PredictTimer reshapes one such timer in place whenever it
 * learns how much time is left.
 */
#include "timers/Timer.h"

#include <cmath>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"

namespace TimerData {

float Timer::Now() {
    return engine::Time::Now;
}

Timer::Timer(std::string subject, float duration, float ratio, InterruptCondition condition)
    : Timer(Session::PlayerId, std::move(subject), duration, ratio, condition) {}

void Timer::Set(std::string entityId, std::string subject, float since, float until, InterruptCondition condition) {
    if (entityId != _entityId || subject != _subject)
        Finished.Clear();
    _entityId = std::move(entityId);
    _subject = std::move(subject);
    _since = since;
    _until = until;
    _condition = condition;
    _isStop = _isInterrupt = false;
    _interruptAt = 0;
}

void Timer::SetDuration(std::string entityId, std::string subject, float duration, float ratio,
                        InterruptCondition condition) {
    const float now = Now();
    // The start is set back by what is done: 8 seconds at ratio 0.25 and time 100 run from 98 to
    // 106, and Ratio gives 2 / 8 again.
    Set(std::move(entityId), std::move(subject), now - duration * ratio, now + (1 - ratio) * duration, condition);
}

void Timer::Stop() {
    // A second Stop changes nothing, so one run fires Finished at most once.
    if (std::exchange(_isStop, true))
        return;
    _isInterrupt = Now() < _until;
    if (Now() > _since)
        Finished(*this);
}

float Timer::Duration() const {
    return std::isinf(_until) ? -1 : _until - _since;
}

float Timer::Ratio() const {
    // Without an end Duration is -1, so the share stays 0; a length of zero is kept from the
    // division too.
    return Duration() > 0 ? (Now() - _since) / Duration() : 0;
}

bool Timer::IsDue() const {
    return _until < Now() || (_interruptAt > 0 && Now() > _interruptAt);
}

PredictTimer::PredictTimer(std::string entityId, std::string subject)
    : _entityId(std::move(entityId)), _subject(std::move(subject)) {}

void PredictTimer::Play(float duration) {
    // This and the ratio are read before SetDuration, which clears the stop flag and moves the
    // times.
    const bool wasStopped = _timer->IsStop();
    const float ratio = GetRatio();
    // The share stays and the rest takes `duration`: at ratio 0.2 with 4 seconds left the whole is
    // 5, so a gauge does not jump.
    _timer->SetDuration(_entityId, _subject, duration / (1 - ratio), ratio, InterruptCondition::All);
    PlayMotion();
    if (!wasStopped)
        return;
    _timer->Finished.Set([this](TimerData::Timer& timer) { OnFinished(timer); });
    Started(*this);
}

void PredictTimer::SetMotion(std::string motion) {
    _motion = std::move(motion);
    PlayMotion();
}

void PredictTimer::PlayMotion() const {
    if (auto* motions = PlayerController::MotionUpdater(); motions && !_motion.empty() && !_timer->IsStop())
        motions->Motion(_motion, {.Time = _timer->Remain()});
}

void PredictTimer::OnFinished(const TimerData::Timer& timer) {
    if (auto* motions = PlayerController::MotionUpdater(); motions && !std::exchange(_motion, {}).empty())
        motions->RefreshMotion({}, false, timer.IsInterrupt());
    Ended(*this);
}

void PredictTimer::Pause() {
    if (!_timer->IsStop())
        Play(PauseTime);
}
}
