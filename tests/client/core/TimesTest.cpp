/*
 * Checks the conversions between Unix seconds, server zone time and the frame clock, the text for
 * periods with a missing end, and a timer that restarts itself. The zone offset and the frame
 * clock are static, so the tests set them by hand and the offset goes back to 0.
 */
#include "core/Times.h"

#include <gtest/gtest.h>

#include "core/SimpleTimer.h"
#include "tests/support/ManualClock.h"
#include "text/Culture.h"

namespace {

std::string Show(DateTime time) {
    return L10N::Culture::Invariant.Format(time, "yyyy-MM-dd HH:mm:ss.fff");
}

TEST(Times, ConvertUnixTimeToTheZoneOfTheServer) {
    EXPECT_EQ(Show(Times::UnixTimeToDateTimeUtc(86400.5)), "1970-01-02 00:00:00.500");
    EXPECT_EQ(Show(Times::UnixTimeToDateTimeUtc(-1.5)), "1969-12-31 23:59:58.500");
    Times::ServerZone = 5.5;
    EXPECT_EQ(Show(Times::UnixTimeToServerTime(0)), "1970-01-01 05:30:00.000");
    Times::ServerZone = 0;
    EXPECT_NEAR(Times::ToUnixTime(Times::UnixTimeToDateTimeUtc(1.7e9 + 0.3)), 1.7e9 + 0.3, 1e-6);
}

TEST(Times, ConvertServerTimeToGameTime) {
    ManualClock clock;
    clock.Utc = 1000;
    engine::Time::Now = 20;
    // The server stands at 1000 while the frame clock shows 20, so 1005 is 5 seconds ahead: 20 + 5
    // = 25.
    EXPECT_EQ(Times::UnixTimeToFrameTime(1005), 25);
    EXPECT_EQ(Times::FrameTimeToUnixTime(18), 998);
}

TEST(Times, ShowPeriodsWithOpenEnds) {
    const double february = 32 * 86400.0;
    EXPECT_EQ(Times::GetDateString(february, 2 * february, "yyyy 'in' MMMM"), "1970 in February - March 06");
    EXPECT_EQ(Times::GetDateString(february, 0, "m"), "February 02 -");
    EXPECT_EQ(Times::GetDateString(0, february, "M/d"), "- 2/2");
    EXPECT_EQ(Times::GetDateString(0, 0, "m"), "");
}

TEST(SimpleTimer, StartsOverWhenItIsAsked) {
    engine::Time::Now = 10;
    SimpleTimer timer(2);
    engine::Time::Now = 11.9f;
    EXPECT_FALSE(timer.CheckTime());
    engine::Time::Now = 12.5f;
    EXPECT_TRUE(timer.CheckTime());
    // The period restarts at the successful check, 12.5, not when it was due at 12; counted from
    // 12, 14.4 would already be late enough.
    engine::Time::Now = 14.4f;
    EXPECT_FALSE(timer.CheckTime());
}
}
