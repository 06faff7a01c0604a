/*
 * Tests how a figure follows the timed paths that the server sends. HandleMoveMsg takes in the
 * movements, and Process then puts the figure where the path has it at the time the figure itself
 * reports. Walker replaces that time with a plain number, so the tests can jump to any moment
 * without running frames. GetLocation answers the same question for a Move alone, without any
 * figure.
 */
#include "player/PathMovable.h"

#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "shared/NetworkEnums.h"
#include "tests/support/TestApp.h"

namespace {

using engine::Vec3;
using Messages::Location;

// A figure that lives by a clock of its own.
class Walker : public PlayerBehavior {
public:
    double GetMoveServerTime() const override { return Now; }
    double Now = 0;
};

class Paths : public testing::Test {
protected:
    Vec3 At(double time) {
        walker.Now = time;
        // The time has to be set first, since Process reads it from the walker.
        path.Process();
        return walker.CurrentPosition();
    }

    TestApp app;
    // The order of these members matters: the walker is made among the app's objects, and the path
    // holds on to the walker.
    Walker& walker = app.Objects().Create("walker").AddComponent<Walker>();
    PathMovable path{walker};
};

TEST_F(Paths, LeadToWhereTheServerSaysAtEachTime) {
    std::string motions;
    path.MovementProcessed.Add([&](const Messages::Movement& movement) { motions += movement.MotionName + ' '; });
    const Location end{{300, 0}, 90, 13};
    path.HandleMoveMsg(
        {"", {{.MotionName = "run", .Path = {{{0, 0}, 350, 10}, end}}, {.MotionName = "stand", .Path = {end}}}});
    EXPECT_EQ(At(9), Vec3(0));
    // One second into a run of 300 units in 3 seconds.
    EXPECT_EQ(At(11), Vec3(100, 0, 0));
    EXPECT_TRUE(path.HasMovingPath());
    EXPECT_EQ(At(13), Vec3(300, 0, 0));
    At(14);
    EXPECT_FALSE(path.HasMovingPath());
    EXPECT_EQ(At(20), Vec3(300, 0, 0));
    // Each movement is announced once, however often Process runs during it.
    EXPECT_EQ(motions, "run stand ");
}

TEST_F(Paths, ThatCameTooLateAreOnlyFollowedAtTheirEnd) {
    walker.Now = 100;
    path.HandleMoveMsg({"",
                        {{.MotionName = "run", .Path = {{{0, 0}, 0, 1}, {{500, 0}, 0, 2}}},
                         {.MotionName = "stand", .Path = {{{700, 0}, 0, 3}}}}});
    // All three times are long past at 100, so he goes straight to the end of the last movement.
    EXPECT_EQ(At(100), Vec3(700, 0, 0));
}

TEST_F(Paths, GiveWayToNewerOnes) {
    path.HandleMoveMsg({"", {{.Path = {{{0, 0}, 0, 10}, {{1000, 0}, 0, 20}}}}});
    path.HandleMoveMsg({"", {{.Path = {{{50, 0}, 0, 9}, {{50, 80}, 0, 10}}}}});
    At(9.5);
    // The first message would have him at x = 500 by now. A position's second number becomes z in
    // the scene.
    EXPECT_EQ(At(15), Vec3(50, 0, 80));
}

TEST_F(Paths, PushWhoeverIsHitAwayFromWhereHeStood) {
    path.HandleMoveMsg({"", {{.MotionOption = NetworkEnums::PHYSICAL_FORCED, .Path = {{{400, 0}, 0, 5}}}}});
    walker.SetCurrentPosition({0, 0, 0});
    At(5);
    // Both points are the same spot, so whatever lies between 0 and 400 below comes from the push
    // and not from the path.
    path.HandleMoveMsg(
        {"", {{.MotionOption = NetworkEnums::PHYSICAL_FORCED, .Path = {{{400, 0}, 0, 6}, {{400, 0}, 0, 9}}}}});
    walker.SetCurrentPosition({0, 0, 0});
    EXPECT_EQ(At(6), Vec3(0));
    // Half the way after an eighth of a second, and all of it by 6.5.
    EXPECT_NEAR(At(6.125).x, 200, 1);
    EXPECT_EQ(At(6.5), Vec3(400, 0, 0));
}

TEST_F(Paths, TellWhereSomebodyIsWhoComesIntoView) {
    const Messages::Move move{"", {{.Path = {{{0, 0}, 350, 10}, {{100, 0}, 10, 20}}}}};
    // Before the first point and after the last one, the nearest of the two holds.
    const std::pair<double, float> places[] = {{5, 0}, {10, 0}, {15, 50}, {20, 100}, {99, 100}};
    for (const auto& [time, x] : places)
        EXPECT_FLOAT_EQ(PathMovable::GetLocation(move, time)->Position.x, x) << time;
    // From 350 to 10 is 20 degrees across north, so halfway is 360; the long way would give 180.
    // The angle is not wrapped back to 0.
    EXPECT_FLOAT_EQ(PathMovable::GetLocation(move, 15)->Yaw, 360) << "by the shorter way";
    EXPECT_FALSE(PathMovable::GetLocation({}, 1));
    EXPECT_EQ(PathMovable::GetLatestMotionName({}), "Barehand_Stand");
}
}
