/*
 * Checks a gauge whose value runs in straight lines between nodes of time and value. The tests
 * share Rising, and those that depend on the present set a ManualClock to 150, the middle of its
 * climb.
 */
#include "core/Gauge.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/math/Curve.h"
#include "tests/support/ManualClock.h"

namespace {

const Gauge::Nodes Rising{{100, 10}, {200, 20}};

TEST(Gauge, FollowsItsCourse) {
    const Gauge gauge(40.0f, 0.0f, Rising);
    const struct {
        double At;
        // Outside the nodes the value is held and the velocity is 0. The slope (20 - 10) / (200 -
        // 100) = 0.1 applies from the first node on, but no longer at the last.
        float Value, Velocity;
    } moments[] = {{50, 10, 0}, {100, 10, 0.1f}, {150, 15, 0.1f}, {200, 20, 0}, {300, 20, 0}};
    for (const auto& [at, value, velocity] : moments) {
        EXPECT_FLOAT_EQ(gauge.Get(at), value) << at;
        EXPECT_FLOAT_EQ(gauge.Velocity(at), velocity) << at;
    }
    EXPECT_FLOAT_EQ(gauge.Ratio(150), 0.375f);
    EXPECT_EQ(Gauge(0.0f, 0.0f, Rising).Ratio(150), 0);
    EXPECT_EQ(Gauge(5.0f, 5.0f, Rising).Ratio(150), 0);
    EXPECT_THROW(Gauge().Goal(), std::out_of_range);
}

TEST(Gauge, TellsWhenAValueIsReached) {
    const Gauge rising(Rising);
    EXPECT_EQ(rising.When(15), 150);
    EXPECT_EQ(rising.When(15, 160), 0);
    EXPECT_EQ(rising.When(10), 100);
    // The moment must lie after the given start, so 100 itself doesn't count; 0 means not reached.
    EXPECT_EQ(rising.When(10, 100), 0);
    EXPECT_EQ(rising.When(25), 0);
    EXPECT_EQ(Gauge(Gauge::Nodes{{100, 50}, {200, 10}}).When(30), 150);
}

TEST(Gauge, ShowsItsBounds) {
    ManualClock clock;
    clock.Utc = 150;
    const auto constant = [](float value) { return Gauge::Nodes{{0, value}}; };
    EXPECT_EQ(Gauge(100.0f, 0.0f, constant(15.7f)).ToString(), "15/100");
    EXPECT_EQ(Gauge(100.0f, 100.0f, constant(15.7f)).ToString(), "15");
    // Halves are rounded to the even number: 2.5 gives 2.
    EXPECT_EQ(Gauge(constant(2.5f)).ToString(Gauge::Type::Round), "2");
    EXPECT_EQ(Gauge(constant(-0.5f)).ToString(Gauge::Type::Ceil), "0");
    const auto max = std::make_shared<Gauge>(120.0f, 0.0f, constant(80));
    // The maximum is a gauge itself: 15 now, 80 its value, 120 its own maximum.
    EXPECT_EQ(Gauge(max, 0.0f, Rising).ToString(), "15/80/120");
}

TEST(Gauge, BecomesACurveFromNowOn) {
    ManualClock clock;
    clock.Utc = 150;
    const auto keys = Gauge::ToAnimationCurve(Gauge(Rising)).Keys;
    ASSERT_EQ(keys.size(), 2u);
    // Key times count from now: 100 - 150 = -50. Tangents are angles, not slopes.
    EXPECT_EQ(keys[0].Time, -50);
    EXPECT_EQ(keys[1].Value, 20);
    EXPECT_FLOAT_EQ(keys[0].OutTangent, std::atan2(10.0f, 100.0f));
    EXPECT_EQ(keys[0].OutTangent, keys[1].InTangent);
}
}
