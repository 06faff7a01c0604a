/*
 * Converts between Unix seconds, calendar ticks and game time. Calendar values count ticks from
 * the Unix epoch and carry no zone: server and client time are UTC shifted by an offset, so the
 * caller must remember which kind he holds. Game time is tied to Unix time through the predicted
 * server clock, read anew at each call.
 */
#include "core/Times.h"

#include <ctime>

#include "engine/app/Time.h"
#include "engine/text/Concat.h"
#include "net/Connections.h"
#include "text/Culture.h"
#include "text/T.h"

namespace {
constexpr double TicksPerSecond = DateTime::period::den;

DateTime::duration ToTicks(double seconds) {
    // The cast cuts off fractions of a tick.
    return DateTime::duration(static_cast<DateTime::rep>(seconds * TicksPerSecond));
}
}

DateTime Times::UnixTimeToDateTimeUtc(double unixTime) {
    return DateTime(ToTicks(unixTime));
}

DateTime Times::UnixTimeToServerTime(double unixTime) {
    return UnixTimeToDateTimeUtc(unixTime) + ToTicks(ServerZone * 3600);
}

DateTime Times::UnixTimeToClientTime(double unixTime) {
    const DateTime utc = UnixTimeToDateTimeUtc(unixTime);
    // `floor` rounds down before 1970 as well, where a plain cast would round towards zero: -0.5
    // becomes -1.
    const std::time_t seconds = std::chrono::floor<std::chrono::seconds>(utc.time_since_epoch()).count();
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset is the one valid at that moment, not today's, so daylight saving time follows the
    // date converted.
    return utc + std::chrono::seconds(local.tm_gmtoff);
}

double Times::ToUnixTime(DateTime dateTime) {
    // Takes off no zone: with `ServerZone` at 9, the server time of Unix time 0 comes back as
    // 32400.
    return static_cast<double>(dateTime.time_since_epoch().count()) / TicksPerSecond;
}

float Times::UnixTimeToFrameTime(double serverTime) {
    // The difference is taken in double and only then made a float. Floats near today's Unix time
    // lie 128 seconds apart, so converting first would lose the result.
    return engine::Time::Now + static_cast<float>(serverTime - ServerTime());
}

double Times::FrameTimeToUnixTime(float gameTime) {
    return ServerTime() + static_cast<double>(gameTime - engine::Time::Now);
}

double Times::ServerTime() {
    return Connections::Frontend().GetPredictedServerTime();
}

double Times::UnixTime() {
    return engine::UtcNow();
}

std::string Times::GetDateString(double since, double until, std::string_view timeFormat) {
    const auto date = [](double unixTime, std::string_view format) {
        return L10N::T::Culture().Format(UnixTimeToServerTime(unixTime), format);
    };
    // The end is written in the format "m", whatever `timeFormat` says; that one applies to the
    // start, or to an end that stands alone.
    if (since > 0 && until > 0)
        return engine::Concat(date(since, timeFormat), " - ", date(until, "m"));
    if (since > 0)
        return engine::Concat(date(since, timeFormat), " -");
    if (until > 0)
        return engine::Concat("- ", date(until, timeFormat));
    return {};
}
