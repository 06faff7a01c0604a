/*
 * Makes texts that renew themselves from the server's clock: a countdown, and the state of a
 * support request, which uses that countdown while the request runs.
 */
#include "factions/TimeLeft.h"

#include <algorithm>
#include <cmath>

#include "core/Times.h"
#include "engine/text/Concat.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"

using L10N::T;
using L10N::TimedeltaFormatter;

SyncString UI::Faction::TimeLeft(std::string format, double until, std::optional<std::string> over) {
    return SyncString([format = std::move(format), until, over = std::move(over)](float& period) {
        constexpr double Shortest = 0.05;  // seconds until the next look
        const double left = std::max(0.0, until - Times::ServerTime());
        if (left <= 0 && over)
            return *over;
        std::string text = T::Format(format, TimedeltaFormatter::FormatTimedelta(left, 2, "sec"));
        // Waits until the smallest unit shown changes: with 125.3 seconds left and a unit of 60
        // that is 5.3 seconds. An exact multiple would give 0, so Shortest steps in.
        if (left > 0)
            period = static_cast<float>(std::max(Shortest, std::fmod(left, TimedeltaFormatter::CurrentMinUnit())));
        return text;
    });
}

SyncString UI::Faction::SupportState(double until, const SyncString& none) {
    if (until <= 0)
        return none;
    return until < Times::ServerTime() ? SyncString(engine::Concat("<em>", T::_("지원 완료!"), "</em>"))
                                       : TimeLeft("[icon=icon_timer] {0}", until);
}
