/*
 * Checks how a list of movements is shortened: neighbours with the same motion and settings become
 * one movement, and the points of the joined path are then thinned out by their times. Walk builds
 * movements that differ only in times and motion name, while TimesOf and MotionsAfter reduce
 * results to what the tests compare.
 */
#include "messages/entities/CompactMovements.h"

#include <gmock/gmock.h>

#include "messages/entities/Movement.h"

namespace {

using Messages::CompactMovements;
using Messages::Location;
using Messages::Movement;
using testing::ElementsAre;

Movement Walk(std::vector<double> times, std::string motion = "Walk") {
    Movement movement{.MotionName = std::move(motion), .MotionOption = 34, .PlaybackRate = 1, .RotSpeed = 540};
    for (const double time : times)
        movement.Path.push_back({.Time = time});
    return movement;
}

std::vector<double> TimesOf(const Movement& movement) {
    std::vector<double> times;
    for (const Location& location : movement.Path)
        times.push_back(location.Time);
    return times;
}

std::vector<std::string> MotionsAfter(const std::vector<Movement>& movements) {
    std::vector<std::string> motions;
    for (const Movement& movement : CompactMovements(movements))
        motions.push_back(movement.MotionName);
    return motions;
}

TEST(CompactMovements, JoinOnlyNeighboursOfTheSameMotion) {
    EXPECT_THAT(MotionsAfter({}), ElementsAre());
    // The Run in between keeps the last Walk apart from the first two.
    EXPECT_THAT(MotionsAfter({Walk({1}), Walk({2}), Walk({3}, "Run"), Walk({4})}), ElementsAre("Walk", "Run", "Walk"));

    Movement looping = Walk({2}), faster = Walk({2}), turning = Walk({2}), alike = Walk({2});
    looping.MotionOption = 35;
    faster.PlaybackRate = 1.001f;
    turning.RotSpeed = 0;
    // As a float this is not equal to 540, so rotation speeds are compared with a tolerance. A
    // playback rate that is off by 0.001 already counts as different.
    alike.RotSpeed = 540.0001f;
    for (const Movement& other : {looping, faster, turning})
        EXPECT_EQ(CompactMovements({Walk({1}), other}).size(), 2u);
    EXPECT_EQ(CompactMovements({Walk({1}), alike}).size(), 1u);
    EXPECT_EQ(CompactMovements({turning, turning}).size(), 1u);
}

// A movement that was joined with nothing keeps points a millisecond apart. In the joined walk
// 7.016 is too close to 7, 7.033 is far enough, and 7.05 is again too close to 7.033, although it
// is the last point.
TEST(CompactMovements, ThinOutJoinedPathsAlone) {
    const std::vector<double> close{7, 7.001, 7.002};
    EXPECT_EQ(TimesOf(CompactMovements({Walk(close)}).front()), close);

    // Each step starts where the one before ended.
    EXPECT_THAT(TimesOf(CompactMovements({Walk({7, 7.016}), Walk({7.016, 7.033}), Walk({7.033, 7.05})}).front()),
                ElementsAre(7, 7.033));

    // 7.11 comes only 0.01 after the last walking point but stays, because thinning starts afresh
    // with each joined movement.
    const auto runs = CompactMovements({Walk({7}), Walk({7.1}), Walk({7.11}, "Run"), Walk({7.2}, "Run")});
    EXPECT_THAT(TimesOf(runs.at(1)), ElementsAre(7.11, 7.2));
}
}
