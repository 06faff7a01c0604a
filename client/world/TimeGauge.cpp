/*
 * Turns the predicted server time into a share of the world's day, and compares that as an hour
 * with the bounds of daylight.
 */
#include "world/TimeGauge.h"

#include <cmath>

#include "gamedata/Survival.h"
#include "net/Connections.h"

void TimeGauge::Initialize(std::shared_ptr<const Yaml::DateTimeYaml> dateTime) {
    if (dateTime->Daytime != 0)
        _totalTimeInSec = dateTime->Daytime;
    // It is day from the start of sunrise to the end of sunset.
    if (dateTime->Sunrise.size() >= 2)
        _dayBegin = dateTime->Sunrise[0];
    if (dateTime->Sunset.size() >= 2)
        _nightBegin = dateTime->Sunset[1];
}

float TimeGauge::GetNormalizedTime() {
    // The remainder is taken in double, before a large time loses precision as a float. With a day
    // of 1200 seconds, 1500 gives 300 / 1200 = 0.25, which is hour 6.
    const double now = Connections::Frontend().GetPredictedServerTime();
    return static_cast<float>(std::fmod(now, _totalTimeInSec)) / static_cast<float>(_totalTimeInSec);
}

bool TimeGauge::IsDay() {
    const float hour = GetNormalizedTime() * 24;
    return hour >= static_cast<float>(_dayBegin) && hour < static_cast<float>(_nightBegin);
}
