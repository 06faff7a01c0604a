/*
 * Makes texts that are worked out from the predicted server time each time they are written, and
 * that report through `period` when they next change.
 */
#include "uikit/labels/Countdown.h"

#include <cmath>

#include "net/Connections.h"

namespace {
// A moment later than the text changes, so that it has changed by then.
float NextChange(double remainder) {
    constexpr double Moment = 0.02;
    return static_cast<float>(remainder + Moment);
}
}

SyncString Countdown::Until(double serverTime, Write write, double step) {
    return SyncString([=](float& period) {
        const double left = serverTime - Connections::Frontend().GetPredictedServerTime();
        if (left <= 0)
            return std::string();
        // Counting down, the text changes once the remainder is used up: 12.3 left with a step of
        // 1 gives 0.32.
        period = NextChange(std::fmod(left, step));
        return write(left);
    });
}

SyncString Countdown::Since(double serverTime, Write write, double step) {
    return SyncString([=](float& period) {
        const double passed = Connections::Frontend().GetPredictedServerTime() - serverTime;
        // Counting up, it is the rest of the step: 12.3 passed gives 0.72. A start still ahead
        // counts as 0.
        period = NextChange(step - std::fmod(std::max(passed, 0.0), step));
        return write(std::max(passed, 0.0));
    });
}
