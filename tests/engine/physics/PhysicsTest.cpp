/*
 * Sets up boxes and asks Physics::Current() for rays, overlaps and sweeps, then lets a trigger
 * report who touches it. Queries answer from where the objects stand at that moment, without a
 * frame in between. Contacts need app.Run to let time pass, except that switching a collider off
 * tells its end at once.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "tests/support/TestApp.h"

namespace {

using namespace engine;
using testing::ElementsAre;

// A mask has one bit for each layer; here all are set.
constexpr std::uint32_t Everything = ~0u;

class Watcher : public Component {
public:
    void OnContactBegin(Collider& other) override { Seen.push_back("in " + other.Object().Name); }
    void OnContactEnd(Collider& other) override { Seen.push_back("out " + other.Object().Name); }
    std::vector<std::string> Seen;
};

class Physics_ : public testing::Test {
protected:
    BoxCollider& Box(const char* name, const Vec3& at, const Vec3& size, int layer = 0) {
        // Layer, place and size are set while the object is still being built, so the collider
        // starts with its final values.
        SceneObject& object = app.Objects().BeginBuilding(name);
        object.SetLayer(layer);
        object.Place().SetPosition(at);
        auto& box = object.AddComponent<BoxCollider>();
        box.Size = size;
        app.Objects().FinishBuilding(object);
        return box;
    }
    std::vector<std::string> Sweep(const Vec3& direction, float distance) {
        Hit hits[8];
        std::vector<std::string> names;
        // Ends at heights 20 and 160 with a radius of 20 make a capsule that reaches from 0 to
        // 180.
        const int count =
            Physics::Current().SweepCapsule({0, 20, 0}, {0, 160, 0}, 20, direction, distance, Everything, hits);
        // Distances are rounded to whole numbers, so the tests can compare plain text.
        for (int i = 0; i < count; ++i)
            names.push_back(hits[i].Collider->Object().Name + " " +
                            std::to_string(static_cast<int>(hits[i].Distance + 0.5f)));
        return names;
    }

    TestApp app;
};

TEST_F(Physics_, RaysReportAllTheyMeetNearestFirst) {
    Box("far", {0, 0, 300}, {100, 100, 100});
    Box("near", {0, 0, 100}, {100, 100, 0}, 3);  // flat, as pictures in the world are
    Hit hits[4];
    // The far box was made first, so the order must come from the distance: 100 for the flat box,
    // 300 - 50 = 250 for the other.
    ASSERT_EQ(Physics::Current().RayCast({{10, 10, 0}, {0, 0, 1}}, 1000, Everything, hits), 2);
    EXPECT_EQ(hits[0].Collider->Object().Name, "near");
    EXPECT_NEAR(hits[0].Distance, 100, 0.01f);
    EXPECT_NEAR(hits[1].Distance, 250, 0.01f);
    EXPECT_NEAR(hits[1].Normal.z, -1, 0.01f);
    EXPECT_EQ(Physics::Current().RayCast({{10, 10, 0}, {0, 0, 1}}, 1000, 1 << 3, hits), 1);
    // There is room for one hit only, and the count must not exceed it.
    EXPECT_EQ(Physics::Current().RayCast({{10, 10, 0}, {0, 0, 1}}, 1000, Everything, {hits, 1}), 1);
    EXPECT_EQ(Physics::Current().RayCast({{10, 10, 0}, {0, 0, 1}}, 99, Everything, hits), 0);
}

TEST_F(Physics_, CollidersFollowTheirObjects) {
    BoxCollider& box = Box("box", {0, 0, 100}, {10, 10, 10});
    Collider* found[4];
    EXPECT_EQ(Physics::Current().OverlapSphere({0, 0, 0}, 50, Everything, found), 0);
    // The near side is now at 54 - 5 = 49, just inside the radius of 50.
    box.Place().SetPosition({0, 0, 54});
    EXPECT_EQ(Physics::Current().OverlapSphere({0, 0, 0}, 50, Everything, found), 1);
    SceneObject& cart = app.Objects().Create("cart");
    // The box stays where it is, so moving the cart by 3 puts its near side at 52, out of reach,
    // and by -3 at 46.
    box.Object().SetParent(&cart);
    cart.Place().SetPosition({0, 0, 3});
    EXPECT_EQ(Physics::Current().OverlapSphere({0, 0, 0}, 50, Everything, found), 0);
    cart.Place().SetPosition({0, 0, -3});
    EXPECT_EQ(Physics::Current().OverlapSphere({0, 0, 0}, 50, Everything, found), 1);
    EXPECT_NEAR(box.WorldBounds().Min.z, 46, 0.01f);
    cart.SetActive(false);
    EXPECT_EQ(Physics::Current().OverlapSphere({0, 0, 0}, 50, Everything, found), 0);
}

TEST_F(Physics_, SweepsReportWhatTheyTouchAlready) {
    Box("wall", {0, 100, 100}, {400, 200, 20});
    // The wall's front is at 100 - 10 = 90 and the capsule reaches 20 ahead, which leaves 70.
    EXPECT_THAT(Sweep({0, 0, 1}, 500), ElementsAre("wall 70"));
    EXPECT_THAT(Sweep({0, 0, 1}, 60), ElementsAre());
    // Spans 10 to 20 in z, within the capsule's radius, so it is met at distance 0 whatever the
    // direction, even without any movement.
    Box("bush", {0, 0, 15}, {10, 100, 10});
    EXPECT_THAT(Sweep({0, 0, 1}, 500), ElementsAre("bush 0", "wall 70"));
    EXPECT_THAT(Sweep({0, 0, -1}, 50), ElementsAre("bush 0"));
    EXPECT_THAT(Sweep({0, 0, 1}, 0), ElementsAre("bush 0"));
}

TEST_F(Physics_, TriggersTellWhoEntersAndLeaves) {
    BoxCollider& zone = Box("zone", {0, 0, 0}, {100, 100, 100});
    // The flag is changed while the collider is off, so switching it on brings it back as a
    // trigger.
    zone.SetEnabled(false);
    zone.IsTrigger = true;
    zone.SetEnabled(true);
    Watcher& watcher = zone.Object().AddComponent<Watcher>();
    BoxCollider& player = Box("player", {200, 0, 0}, {10, 10, 10});
    app.Run(0.1);
    EXPECT_THAT(watcher.Seen, ElementsAre());
    player.Place().SetPosition({20, 0, 0});
    app.Run(0.1);
    EXPECT_THAT(watcher.Seen, ElementsAre("in player"));
    player.Place().SetPosition({200, 0, 0});
    app.Run(0.1);
    player.Place().SetPosition({20, 0, 0});
    app.Run(0.1);
    player.SetEnabled(false);
    // No time has passed since the player was switched off, yet its leaving is already told.
    EXPECT_THAT(watcher.Seen, ElementsAre("in player", "out player", "in player", "out player"));
}
}
