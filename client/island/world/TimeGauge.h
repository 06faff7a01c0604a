#pragma once

#include <memory>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace Yaml {
struct DateTimeYaml;
}

// The day of the world, which is shorter than a real one and the same for every player. One component of the main scene
// watches it and tells shaders and listeners.
class TimeGauge : public engine::Component {
public:
    static inline engine::Signal<> DayNightChanged;

    // Takes the length of a day, and when it dawns and gets dark, from the design data.
    static void Initialize(std::shared_ptr<const Yaml::DateTimeYaml> dateTime);

    // Hours between which the time of the island stays, over and over. An earlier end means the next day; equal hours
    // stop the clock.
    static void SetTimeZone(float begin, float end);

    static float GetNormalizedTime();  // 0 at midnight, 0.5 at noon
    static bool IsDay() { return CheckTime(static_cast<float>(_dayBegin), static_cast<float>(_nightBegin)); }

    static int DayBegin() { return _dayBegin; }  // hours
    static int NightBegin() { return _nightBegin; }

    // Whether the hour lies between the two, also past midnight. The end does not count.
    static bool CheckTime(float begin, float end);

    static float GetNormalizedTimeFromRealTime(float seconds) { return seconds / static_cast<float>(_totalTimeInSec); }
    static float GetRealTimeFromNormalizedTime(float time) { return time * static_cast<float>(_totalTimeInSec); }

    void OnFrame() override;

    REFLECTED_COMPONENT(TimeGauge)

private:
    static inline int _totalTimeInSec = 1200;
    static inline int _dayBegin = 6;  // hours
    static inline int _nightBegin = 21;
    static inline float _timeBegin = 0;  // the time zone, as fractions of a day
    static inline float _timeEnd = 1;

    bool _wasDay = false;
};
