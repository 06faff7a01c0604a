/*
 * Points a TargetPosition at nothing, an object and a fixed place in turn, and checks what it
 * returns.
 */
#include "interaction/TargetPosition.h"

#include "core/WorldPosition.h"
#include "tests/support/TestApp.h"

namespace {

TEST(TargetPositions, FollowWhatMovesAndForgetWhatIsGone) {
    TestApp app;
    engine::SceneObject& thing = app.Objects().Create("thing");
    Logic::Interactions::TargetPosition target;
    EXPECT_FALSE(target.TryGet());
    target.Set(&thing);
    // Moved after Set, so a position remembered from then would be wrong.
    thing.Place().SetPosition({1, 2, 3});
    EXPECT_EQ(target.Get(), engine::Vec3(1, 2, 3));
    app.Objects().Destroy(thing);
    // Lets a frame pass after the destruction before the target is asked.
    app.Frame();
    EXPECT_FALSE(target.TryGet());
    target.Set(WorldPosition{100, 200});
    EXPECT_EQ(target.Get(), WorldPosition({100, 200}).ToClientPosition());
}
}
