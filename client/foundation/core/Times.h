#pragma once

#include <string>
#include <string_view>

#include "core/DateTime.h"

// Between the kinds of time that the client meets: Unix time in seconds, as servers send it; calendar time in the
// server's zone or in the player's; and the engine's game time.
class Times {
public:
    static constexpr double Hour = 3600, Day = 24 * Hour;  // in seconds

    // Hours by which the server's zone is ahead of UTC. The server says it in its options.
    static inline double ServerZone = 0;

    static DateTime UnixTimeToDateTimeUtc(double unixTime);
    static DateTime UnixTimeToServerTime(double unixTime);
    static DateTime UnixTimeToClientTime(double unixTime);
    static double ToUnixTime(DateTime dateTime);  // counted as if it were UTC

    // The game time at which the server's clock shows that time, and back.
    static float UnixTimeToFrameTime(double serverTime);
    static double FrameTimeToUnixTime(float gameTime);

    static double UnixTime();    // now, by the device's clock
    static double ServerTime();  // now, as far as the client knows the game server's clock

    // "{since} - {until}" in the server's zone; 0 leaves an end open.
    static std::string GetDateString(double since, double until, std::string_view timeFormat);
};
