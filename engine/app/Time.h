#pragma once

namespace engine {

// Game time: it stands still within a frame and runs at `Scale` times the real one.
struct Time {
    static inline float Now = 0;    // seconds
    static inline float Delta = 0;  // seconds since the frame before
    static inline int Frame = 0;
    static inline float Scale = 1;
    static inline float SinceSceneLoad = 0;
};

// Seconds since the start, not scaled; they go on within a frame.
double RealTime();

// Seconds since 1970.
double UtcNow();

// Where both come from. Tests put a clock of their own in place and move it by hand.
class Clock {
public:
    virtual ~Clock() = default;
    virtual double RealTime() = 0;
    virtual double UtcNow() = 0;

    static void Use(Clock* clock);  // null for the machine's own
};
}
