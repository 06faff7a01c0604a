#pragma once

#include "engine/app/Time.h"

// Comes due again and again, for work that need not be done in every frame. Asked late, it starts over from then.
class SimpleTimer {
public:
    explicit SimpleTimer(float period) : _nextTime(engine::Time::Now + period), _period(period) {}

    bool CheckTime() {
        if (engine::Time::Now < _nextTime)
            return false;
        _nextTime = engine::Time::Now + _period;
        return true;
    }

private:
    float _nextTime;
    float _period;
};
