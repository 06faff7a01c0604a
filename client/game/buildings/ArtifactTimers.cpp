/*
 * Turns two server times into a length and the share of it that has passed.
 */
#include "buildings/ArtifactTimers.h"

#include "net/Connections.h"

std::optional<ArtifactTimers::Span> ArtifactTimers::SpanOf(double since, double until) {
    const double now = Connections::Frontend().GetPredictedServerTime();
    // Without a start it counts from now, at ratio 0.
    const double start = since > 0 ? since : now;
    if (until <= now || until <= start)
        return {};
    const double duration = until - start;
    // From 100 until 200 with now at 125 gives 100 seconds and 0.25.
    return Span{static_cast<float>(duration), static_cast<float>((now - start) / duration)};
}
