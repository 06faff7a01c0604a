/*
 * Walks the movements once and collapses each run of equal motions into its first element, whose
 * path is replaced by a thinned path of the whole run. Order is kept, and an empty input gives an
 * empty result.
 */
#include "messages/entities/CompactMovements.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "messages/entities/Movement.h"

namespace Messages {

namespace {
constexpr float LocationSamplingPeriod = 0.02f;

bool AreClose(float a, float b) {
    const float tolerance = 1e-6f * std::max(std::abs(a), std::abs(b));
    // For two zeros the relative tolerance is 0 and the strict comparison would fail; the tiny
    // floor makes them equal.
    return std::abs(a - b) < std::max(tolerance, 8 * std::numeric_limits<float>::min());
}

bool HaveSameMotion(const Movement& a, const Movement& b) {
    return a.MotionName == b.MotionName && a.MotionOption == b.MotionOption &&
           AreClose(a.PlaybackRate, b.PlaybackRate) && AreClose(a.RotSpeed, b.RotSpeed);
}
}

std::vector<Movement> CompactMovements(std::vector<Movement> movements) {
    std::vector<Movement> compact;
    for (auto first = movements.begin(); first != movements.end();) {
        // Compares with the first movement of the run, not the previous one, so small differences
        // cannot add up.
        const auto end = std::find_if(first + 1, movements.end(),
                                      [&](const Movement& next) { return !HaveSameMotion(*first, next); });
        if (end - first > 1) {
            std::vector<Location> path;
            double lastTime = 0;
            for (auto movement = first; movement != end; ++movement) {
                for (const Location& location : movement->Path) {
                    // `lastTime` carries over from one movement to the next, so a location
                    // repeated at the seam is dropped. Times 10.00, 10.01 and 10.03 leave 10.00
                    // and 10.03.
                    if (location.Time - lastTime < LocationSamplingPeriod)
                        continue;
                    path.push_back(location);
                    lastTime = location.Time;
                }
            }
            // Replaced only after the loop, which still reads the old path of `first`.
            first->Path = std::move(path);
        }
        compact.push_back(std::move(*first));
        first = end;
    }
    return compact;
}
}
