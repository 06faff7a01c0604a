#include "world/TimeGauge.h"

#include "gamedata/Survival.h"

void TimeGauge::Initialize(std::shared_ptr<const Yaml::DateTimeYaml> dateTime) {
    if (dateTime->Daytime != 0)
        _totalTimeInSec = dateTime->Daytime;
    // It is day from the start of sunrise to the end of sunset.
    if (dateTime->Sunrise.size() >= 2)
        _dayBegin = dateTime->Sunrise[0];
    if (dateTime->Sunset.size() >= 2)
        _nightBegin = dateTime->Sunset[1];
}
