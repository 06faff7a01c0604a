#pragma once

#include "engine/app/Time.h"

// Stands still until a test moves it. In use as long as it lives.
class ManualClock : public engine::Clock {
public:
    ManualClock() { Use(this); }
    ~ManualClock() override { Use(nullptr); }

    double RealTime() override { return Real; }
    double UtcNow() override { return Utc; }
    void Advance(double seconds) {
        Real += seconds;
        Utc += seconds;
    }

    double Real = 100;
    double Utc = 1'700'000'000;
};
