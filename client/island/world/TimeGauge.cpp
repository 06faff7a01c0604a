/*
 * Derives the hour from the predicted server time, folded first into the length of a day and then
 * into the time zone. The length, the zone and the day's limits are static, so all callers read
 * the same clock.
 */
#include "world/TimeGauge.h"

#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/MaterialValues.h"
#include "gamedata/Survival.h"
#include "net/Connections.h"

REFLECT_COMPONENT(TimeGauge, engine::Component, FIELDS(), CALLS())

void TimeGauge::Initialize(std::shared_ptr<const Yaml::DateTimeYaml> dateTime) {
    // A length of 0 keeps the earlier one, since the time is divided by it.
    if (dateTime->Daytime != 0)
        _totalTimeInSec = dateTime->Daytime;
    // It is day from the start of sunrise to the end of sunset.
    if (dateTime->Sunrise.size() >= 2)
        _dayBegin = dateTime->Sunrise[0];
    if (dateTime->Sunset.size() >= 2)
        _nightBegin = dateTime->Sunset[1];
}

void TimeGauge::SetTimeZone(float begin, float end) {
    _timeBegin = begin / 24;
    // From 20 to 4 becomes 20/24 to 28/24, which is 8 hours long.
    _timeEnd = (end < begin ? end + 24 : end) / 24;
}

float TimeGauge::GetNormalizedTime() {
    const double now = Connections::Frontend().GetPredictedServerTime();
    const float time = static_cast<float>(std::fmod(now, _totalTimeInSec)) / static_cast<float>(_totalTimeInSec);
    const float length = _timeEnd - _timeBegin;
    // In a zone from 20 to 4, four hours in gives 24/24, which wraps to 0, midnight.
    return std::fmod(_timeBegin + (length > 0 ? std::fmod(time, length) : 0), 1.0f);
}

bool TimeGauge::CheckTime(float begin, float end) {
    const float hour = GetNormalizedTime() * 24;
    // From 22 to 5 holds at 23 and at 4 but not at 5; equal hours never hold.
    return begin <= end ? begin <= hour && hour < end : hour >= begin || hour < end;
}

void TimeGauge::OnFrame() {
    engine::GlobalValues().Set("_TimeFrac", engine::Time::Now - std::floor(engine::Time::Now));
    if (std::exchange(_wasDay, IsDay()) != _wasDay)
        DayNightChanged();
}
