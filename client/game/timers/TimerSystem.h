#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "timers/Timer.h"
#include "timers/gauges/ProgressGaugeGroup.h"
#include "ui/UIManager.h"

namespace Messages {
struct StartTimer;
}
class PlayerBehavior;

// The actions that take their time now: the player's own and those of others. It ends them when their time has come, or
// when something comes between.
class TimerSystem : public GameSystem<TimerSystem> {
public:
    using Timer = TimerData::Timer;
    using TimerPtr = TimerData::TimerPtr;

    // Of the local player.
    engine::Signal<const std::string&> StartSubjectProgress;
    engine::Signal<const std::string&, bool> FinishedSubjectProgress;  // true when it was interrupted

    // Whoever does something new leaves what he was doing before.
    void Register(const TimerPtr& timer);
    TimerPtr FindTimer(std::string_view entityId, std::string_view subject) const;  // null for none
    bool HasTimerExceptPostProcess() const;                   // the local player is doing something
    void Interrupt(TimerData::InterruptCondition condition);  // that has happened to the local player

    // Registers it and shows it as a gauge of that kind; null where there is none.
    template <class Gauge>
    static Gauge* Play(const TimerPtr& timer) {
        Instance().Register(timer);
        auto* gauges = UIManager::FindScript<ProgressGaugeGroup>();
        return gauges ? gauges->Play<Gauge>(timer) : nullptr;
    }

    static std::string Timeago(double time);  // how long that server time is past

    void OnCreate() override;
    void OnFrame() override;

private:
    void OnMainSceneLoaded();
    void Follow(PlayerBehavior& player);
    void OnStartTimer(const Messages::StartTimer& message);

    std::vector<TimerPtr> _timers;
    float _prevTime = 0;
};
