#pragma once

#include <memory>
#include <string>

#include "engine/events/Signal.h"

namespace TimerData {

// What ends a timed action of the local player early. Flags.
enum class InterruptCondition { None = 0, MoveStart = 1, TakeDamage = 2, Dead = 4, All = -1 };

constexpr bool Has(InterruptCondition conditions, InterruptCondition condition) {
    return (static_cast<int>(conditions) & static_cast<int>(condition)) != 0;
}

// Somebody does something that takes its time. Times are game time in seconds; one without an end ends at infinity.
// Owners, gauges and the timer system share it:
//
//   const auto timer = std::make_shared<TimerData::Timer>("collect", 8.0f, 0.0f, InterruptCondition::All);
//   timer->Finished.Add(*this, [](Timer& ended) { if (!ended.IsInterrupt()) ... });
//   TimerSystem::Play<IconProgressGauge>(timer);
class Timer {
public:
    engine::Signal<Timer&> Finished;  // a started one has stopped

    Timer() = default;
    Timer(float duration, InterruptCondition condition) { Set({}, {}, Now(), Now() + duration, condition); }
    // An action of the local player, or of somebody else, of which the share `ratio` is done already.
    Timer(std::string subject, float duration, float ratio, InterruptCondition condition);
    Timer(std::string entityId, std::string subject, float duration, float ratio, InterruptCondition condition) {
        SetDuration(std::move(entityId), std::move(subject), duration, ratio, condition);
    }

    // It runs from now on. Listeners stay as long as it is the same action.
    void Set(std::string entityId, std::string subject, float since, float until, InterruptCondition condition);
    void SetDuration(std::string entityId, std::string subject, float duration, float ratio,
                     InterruptCondition condition);

    void Stop();
    void Stop(float delay) { _interruptAt = Now() + delay; }

    const std::string& EntityId() const { return _entityId; }  // empty for nobody
    const std::string& Subject() const { return _subject; }    // "collect"; may be empty
    float Since() const { return _since; }
    float Until() const { return _until; }
    float Duration() const;  // -1 without an end
    float Remain() const { return _until - Now(); }
    float Ratio() const;
    bool IsStop() const { return _isStop; }
    bool IsInterrupt() const { return _isInterrupt; }  // it stopped before its end
    bool IsDue() const;
    bool EndsWith(InterruptCondition condition) const { return Has(_condition, condition); }

    static float Now();

private:
    std::string _entityId;
    std::string _subject;
    float _since = 0;
    float _until = 0;
    InterruptCondition _condition = InterruptCondition::None;
    bool _isStop = true;
    bool _isInterrupt = false;
    float _interruptAt = 0;  // 0 for never
};
using TimerPtr = std::shared_ptr<Timer>;

// An action whose length only the server knows: it begins with a guess and goes on from there once the server has
// answered.
class PredictTimer {
public:
    engine::Signal<PredictTimer&> Started;
    engine::Signal<PredictTimer&> Ended;

    static constexpr float PauseTime = 1000;  // seconds: longer than any work

    PredictTimer(std::string entityId, std::string subject);

    void Play(float duration);  // what is left of it takes so long
    void Pause();               // until the next Play it nearly stands still: PauseTime is left
    void Stop() { _timer->Stop(); }
    void SetMotion(std::string motion);  // which the avatar shows for as long as this lasts
    float GetRatio() const { return _timer->IsStop() ? 0 : _timer->Ratio(); }
    const TimerPtr& Timer() const { return _timer; }

private:
    void PlayMotion() const;
    void OnFinished(const TimerData::Timer& timer);

    std::string _entityId;
    std::string _subject;
    std::string _motion;
    TimerPtr _timer = std::make_shared<TimerData::Timer>();
};
}
