#include "engine/app/Time.h"

#include <chrono>

namespace engine {

namespace {
class MachineClock : public Clock {
public:
    double RealTime() override {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - _start).count();
    }
    double UtcNow() override {
        return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    }

private:
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
};

MachineClock machineClock;
Clock* current = &machineClock;
}

double RealTime() {
    return current->RealTime();
}
double UtcNow() {
    return current->UtcNow();
}
void Clock::Use(Clock* clock) {
    current = clock ? clock : &machineClock;
}
}
