/*
 * Answers both questions about time through one replaceable clock, the machine's own until Use is
 * called.
 */
#include "engine/app/Time.h"

#include <chrono>

namespace engine {

namespace {
class MachineClock : public Clock {
public:
    double RealTime() override {
        // A steady clock does not jump when the system's time is set.
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - _start).count();
    }
    double UtcNow() override {
        return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    }

private:
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
};

MachineClock machineClock;
Clock* currentClock = &machineClock;
}

double RealTime() {
    return currentClock->RealTime();
}
double UtcNow() {
    return currentClock->UtcNow();
}
void Clock::Use(Clock* clock) {
    // The clock is not owned: it must live until another takes its place.
    currentClock = clock ? clock : &machineClock;
}
}
