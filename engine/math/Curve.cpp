/*
 * Evaluates a curve as cubic Hermite pieces, each between two neighbouring keys; it relies on Keys
 * being sorted by time.
 */
#include "engine/math/Curve.h"

#include <algorithm>
#include <cmath>

#include "engine/types/Reflect.h"

namespace engine {

REFLECT(CurveKey, Time, Value, InTangent, OutTangent)
REFLECT(Curve, Keys)

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    // Keys at the same or reversed times get slope 0 instead of a division by zero.
    const float slope = endTime > startTime ? (endValue - startValue) / (endTime - startTime) : 0;
    return {{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}};
}

float Curve::At(float time) const {
    if (Keys.empty())
        return 0;
    // Finds the first key later than the time, so the span below is above zero even when keys
    // share a time.
    const auto after = std::upper_bound(Keys.begin(), Keys.end(), time,
                                        [](float sought, const CurveKey& key) { return sought < key.Time; });
    if (after == Keys.begin())
        return Keys.front().Value;
    const CurveKey& from = after[-1];
    if (after == Keys.end())
        return from.Value;

    const CurveKey& to = *after;
    if (!std::isfinite(from.OutTangent) || !std::isfinite(to.InTangent))
        return from.Value;
    const float span = to.Time - from.Time;
    const float t = (time - from.Time) / span;
    const float t2 = t * t, t3 = t2 * t;
    // Linear(0, 0, 2, 10) has slope 5; at time 1, t is 0.5 and the terms are 0 + 1.25 + 5 - 1.25 =
    // 5.
    return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * span * from.OutTangent +
           (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * span * to.InTangent;
}
}
