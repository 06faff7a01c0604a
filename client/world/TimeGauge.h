#pragma once

#include <memory>

namespace Yaml {
struct DateTimeYaml;
}

// The day of the world, which is shorter than a real one and the same for every player.
class TimeGauge {
public:
    // Takes the length of a day, and when it dawns and gets dark, from the design data.
    static void Initialize(std::shared_ptr<const Yaml::DateTimeYaml> dateTime);

    static float GetNormalizedTime();  // 0 at midnight, 0.5 at noon
    static bool IsDay();

private:
    static inline int _totalTimeInSec = 1200;
    static inline int _dayBegin = 6;  // hours
    static inline int _nightBegin = 21;
};
