/*
 * Checks the timed paths that a client-side animal makes from its place, heading and start time to
 * a goal. A path begins with the start itself, so a single point means that it stays.
 */
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "guide/actors/ClientAnimals.h"
#include "tests/support/TestApp.h"

namespace {

using engine::Vec3;
using Messages::Location;

// It walks 100 units a second, and turns by 100 degrees.
std::vector<Location> PathTo(const Vec3& goal) {
    return ClientAnimalActor().GeneratePath(Vec3(0), 0, 50, goal);
}

TEST(ClientAnimals, WalkStraightToWhatTheyFace) {
    const auto path = PathTo({0, 0, 300});
    ASSERT_EQ(path.size(), 2u);
    // The goal's z becomes y in a Location. At 100 units a second, 300 units take 3 seconds from
    // the start at 50.
    EXPECT_FLOAT_EQ(path[1].Position.y, 300);
    EXPECT_DOUBLE_EQ(path[1].Time, 53);
}

TEST(ClientAnimals, TurnSlowlyInStepsOfHalfASecondBeforeTheyWalkBack) {
    const auto path = PathTo({0, 0, -600});
    ASSERT_GT(path.size(), 4u);
    const Location &first = path[1], &last = path.back();
    EXPECT_DOUBLE_EQ(first.Time, 50.5);
    EXPECT_NEAR(std::hypot(first.Position.x, first.Position.y), 100 * 0.5 * 0.2, 0.01) << "a fifth of its speed";
    EXPECT_FLOAT_EQ(last.Position.y, -600);
}

TEST(ClientAnimals, GiveUpOnPlacesBesideThem) {
    EXPECT_EQ(PathTo({80, 0, 0}).size(), 1u);
}
}
