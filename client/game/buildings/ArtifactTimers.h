#pragma once

#include <functional>
#include <optional>
#include <string>

#include "buildings/Artifact.h"
#include "timers/TimerSystem.h"

// Times that the server gives for buildings, as timers and gauges over them count.
namespace ArtifactTimers {

struct Span {
    float Duration = 0;  // seconds
    float Ratio = 0;     // that is over already
};
std::optional<Span> SpanOf(double since, double until);  // server times; none when it is over

// Goes on with the timer when it runs; else there is a new one, with a gauge over the building.
template <class Gauge>
void Run(Artifact& artifact, TimerData::TimerPtr& timer, std::string subject, const Span& span,
         const engine::Vec3& offset, std::function<void()> onFinished = {}) {
    constexpr auto Condition = TimerData::InterruptCondition::All;
    const bool isNew = !timer || timer->IsStop();
    if (isNew)
        timer = std::make_shared<TimerData::Timer>(artifact.EntityId, std::move(subject), span.Duration, span.Ratio,
                                                   Condition);
    else
        timer->SetDuration(artifact.EntityId, std::move(subject), span.Duration, span.Ratio, Condition);
    timer->Finished.Remove(artifact);  // another subject has let go of it
    if (onFinished)
        timer->Finished.Add(artifact, [onFinished = std::move(onFinished)](TimerData::Timer&) { onFinished(); });
    if (isNew)
        if (auto* gauge = TimerSystem::Play<Gauge>(timer))
            gauge->SetTarget(&artifact.Object(), offset);
}

inline void Stop(const TimerData::TimerPtr& timer) {
    if (timer)
        TimerData::TimerPtr(timer)->Stop();
}
}
