/*
 * Exercises the helpers that answer questions about the world: angles and curves, sliding and ray
 * casts, layers, mesh clones and weighted choice. The math tests call pure functions with values
 * worked out by hand. The collision tests build boxes in a TestApp first and then query them,
 * adding each returned displacement to a position where a walk takes many steps. Floating point
 * results are compared within a tolerance where rounding is to be expected.
 */
#include "core/Collisions.h"
#include "core/LayerHelper.h"
#include "core/Maths.h"
#include "core/MeshCloner.h"
#include "core/WeightedCandidate.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "tests/support/TestApp.h"

namespace {

using namespace engine;
using namespace Utils;

testing::AssertionResult IsNear(const Vec3& a, const Vec3& b) {
    if (glm::distance(a, b) < 0.01f)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << a.x << ' ' << a.y << ' ' << a.z;
}

TEST(Maths_, TurnsDirectionsIntoAnglesAndBack) {
    // Results lie above -180 and up to 180 inclusive, so -180 itself turns into 180. Several turns
    // are taken off as well: -730 + 720 = -10.
    const std::pair<float, float> normalized[] = {{180, 180},  {-180, 180}, {540, 180},
                                                  {190, -170}, {-190, 170}, {-730, -10}};
    for (const auto& [angle, result] : normalized)
        EXPECT_EQ(Maths::NormalizeAngDeg(angle), result) << angle;
    EXPECT_EQ(Maths::DistanceAngDeg(350, 10), 20);
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f})
        EXPECT_NEAR(Maths::CalcYaw(Maths::CalcDirectionFromYaw(yaw)), yaw, 0.001f);
    // A point 10 away and 10 up is seen at 45 degrees. Limiting that to 30 keeps the horizontal
    // distance and lowers the height to 10 * tan(30) = 5.7735.
    EXPECT_TRUE(IsNear(Maths::LimitPitchWithTarget({10, 10, 0}, {0, 0, 0}, -30, 30), {10, 5.7735f, 0}));
    EXPECT_EQ(Maths::LimitPitchWithTarget({10, 2, 0}, {0, 0, 0}, -30, 30), Vec3(10, 2, 0));
}

TEST(Maths_, FindsWhereLinesMeet) {
    EXPECT_TRUE(IsNear(*Maths::LineLineIntersect({0, 0, 0}, {10, 0, 0}, {5, -5, 0}, {5, 5, 0}), {5.5f, 0, 0}));
    // Parallel lines, and below a line whose two ends coincide, have no single meeting point, so
    // the optional comes back empty.
    EXPECT_FALSE(Maths::LineLineIntersect({0, 0, 0}, {10, 0, 0}, {0, 1, 0}, {10, 1, 0}));
    EXPECT_FALSE(Maths::LineLineIntersect({0, 0, 0}, {0, 0, 0}, {0, 1, 0}, {10, 1, 0}));
}

TEST(Maths_, BendsRoadsAlsoWhenTheyLeaveSideways) {
    const auto straight = Maths::MakeBezierCurve4({0, 0}, {10, 0}, {1, 0}, {-1, 0});
    EXPECT_EQ(straight.P2, Vec2(5, 0));
    EXPECT_EQ(straight.P3, Vec2(5, 0));
    // The handle is as long as half the distance between the ends, 10 / 2 = 5. The length 2 of the
    // leaving direction does not count.
    EXPECT_EQ(Maths::MakeBezierCurve4({0, 0}, {10, 0}, {0, 2}, {-1, 0}).P2, Vec2(0, 5));
}

TEST(Maths_, WalkTowardsAPlaceButNotPastIt) {
    // This one goes to exactly the given distance, even beyond the second point, while
    // ClampEndWithDistance stops at that point.
    EXPECT_EQ(Maths::KeepDistancePos({0, 0, 0}, {10, 0, 0}, 20), Vec3(20, 0, 0));
    EXPECT_EQ(Maths::ClampEndWithDistance({0, 0, 0}, {10, 0, 0}, 4), Vec3(4, 0, 0));
    EXPECT_EQ(Maths::ClampEndWithDistance({0, 0, 0}, {10, 0, 0}, 20), Vec3(10, 0, 0));
    // Height is left out: seen from above, (1, 50, 1) lies 45 degrees off the z axis, so a limit
    // of 46 takes it and 44 does not.
    EXPECT_TRUE(Maths::CheckWithinAngle({0, 0, 0}, {0, 0, 1}, {1, 50, 1}, 46));
    EXPECT_FALSE(Maths::CheckWithinAngle({0, 0, 0}, {0, 0, 1}, {1, 50, 1}, 44));
}

TEST(Maths_, MeasureCurvesAndGoAlongThem) {
    const Maths::BezierCurve3 curves[] = {
        {{0, 0}, {50, 0}, {100, 0}}, {{0, 0}, {20, 0}, {100, 0}}, {{0, 0}, {50, 80}, {100, 0}}};
    for (const auto& curve : curves) {
        constexpr int Steps = 1000;
        float length = 0;
        for (int i = 0; i < Steps; ++i)
            length += glm::distance(curve.Get(static_cast<float>(i) / Steps), curve.Get((i + 1.0f) / Steps));
        EXPECT_NEAR(curve.Length(), length, 0.01f);
        float ratio = 0;
        // The ratio carries the place on the curve from one call to the next. Both advances
        // together leave 2 units to go, so x ends near 98 and a further 50 cannot fit.
        EXPECT_TRUE(curve.Next(length / 2, ratio) && curve.Next(length / 2 - 2, ratio));
        EXPECT_NEAR(curve.Get(ratio).x, 98, 2);
        EXPECT_FALSE(curve.Next(50, ratio)) << "it ends before";
    }
    const Maths::BezierCurve4 road = Maths::MakeBezierCurve4({0, 0}, {100, 0}, {1, 0}, {-1, 0});
    float ratio = 0;
    EXPECT_TRUE(road.Next(50, ratio));
    EXPECT_NEAR(ratio, 0.5f, 0.01f);
    EXPECT_FALSE(road.Next(200, ratio));
    // A failed call still moves the ratio, here from about 0.5 to 0.75, so callers must not take
    // it as unchanged.
    EXPECT_FLOAT_EQ(ratio, 0.75f) << "three quarters of the way had no room";
}

class Collisions_ : public testing::Test {
protected:
    // Layer, position and collider size are set between BeginBuilding and FinishBuilding, so the
    // object is complete when it is finished. Size is the full extent, not half of it.
    SceneObject& Box(const Vec3& at, const Vec3& size, SceneObject* parent = nullptr) {
        SceneObject& object = app.Objects().BeginBuilding("box", parent);
        object.SetLayer(LayerHelper::PropLayer);
        object.Place().SetPosition(at);
        object.AddComponent<BoxCollider>().Size = size;
        app.Objects().FinishBuilding(object);
        return object;
    }
    // Returns how far the walker gets, not where he ends up; callers add it to their position
    // themselves.
    static Vec3 Walk(const Vec3& from, const Vec3& delta) {
        return Collisions::ProcessSimpleSliding(Collisions::CreateCollisionParam(from, delta));
    }
    TestApp app;
};

TEST_F(Collisions_, LetWalkersSlideAlongWalls) {
    // The wall is 100 thick around z = 130, so its near face is at z = 80 and the free walk to z =
    // 40 stays clear of it.
    Box({0, 100, 130}, {1000, 200, 100});
    EXPECT_TRUE(IsNear(Walk({0, -50, 0}, {30, 0, 40}), {30, 0, 40})) << "free";
    EXPECT_TRUE(IsNear(Walk({0, 0, 0}, {0, 0, 100}), {-60.1f, 0, 0})) << "straight into it";
    // Boxes 100 thick, centred 75 from the middle, have their inner faces at 25, which leaves a
    // room of 50 by 50 with no way to slide.
    for (const Vec3& side : {Vec3(75, 0, 0), Vec3(-75, 0, 0), Vec3(0, 0, 75), Vec3(0, 0, -75)})
        Box(Vec3(2000, 100, 0) + side, {100, 200, 100});
    EXPECT_EQ(Walk({2000, 0, 0}, {0, 0, 100}), Vec3(0)) << "between four walls";
}

TEST_F(Collisions_, HoldWhoeverRunsAlongThemForLong) {
    for (const float side : {-1.0f, 1.0f})
        Box({0, 100, side * 230}, {9600, 240, 30});
    // The near face of each wall is at 230 - 30 / 2 = 215.
    constexpr float Face = 215, Radius = 20, Step = 500.0f / 60;
    Vec3 place(0);
    float angle = 0;
    for (int i = 0; i < 60'000; ++i) {
        // A new heading every 40 steps, with x set back to 0, keeps the walker far from the wall
        // ends at 4800. His z is kept, so pressure against a wall adds up over the run.
        if (i % 40 == 0) {
            angle = static_cast<float>(i) * 0.61f;
            place.x = 0;
        }
        place += Walk(place, Vec3(std::cos(angle), 0, std::sin(angle)) * Step);
        // The centre may come to 215 - 20 + 6 = 201, that is, 6 units deeper than a mere touch.
        ASSERT_LT(std::abs(place.z), Face - Radius + 6) << "after " << i << " steps";
    }
}

TEST_F(Collisions_, LetWhoeverLiesInABedOutButNotThroughTheWallBehindIt) {
    Box({0, 30, 0}, {200, 60, 100});
    Box({0, 100, 70}, {1000, 200, 30});
    // The walker starts inside the bed, which reaches from z = -50 to 50. The wall behind it
    // begins at z = 55, and 60 steps of 8 would carry him to 500 if nothing held him.
    Vec3 place(0, 30, 20);
    for (int i = 0; i < 60; ++i)
        place += Walk(place, {0, 0, 8});
    EXPECT_LT(place.z, 55);
    place = {0, 30, 20};
    for (int i = 0; i < 60; ++i)
        place += Walk(place, {0, 0, -8});
    EXPECT_LT(place.z, -300);
}

TEST_F(Collisions_, FindMoreThanThereIsRoomForAtFirst) {
    for (int i = 0; i <= 20; ++i)
        Box({0, 0, 2.0f * static_cast<float>(i)}, {50, 50, 1});
    const Ray ray{{0, 0, -100}, {0, 0, 1}};
    EXPECT_EQ(Collisions::RayCast(ray, 1000, LayerHelper::PropMask).size(), 21u);
}

TEST_F(Collisions_, PickTheNearestThingWithTheTag) {
    // The tag sits on the parent, not on the box that the ray hits. The untagged box at z = 0 is
    // nearer, so the search has to pass it and then climb from the second box to the house.
    SceneObject& house = app.Objects().Create("house");
    house.Tag = "Selectable";
    Box({0, 0, 200}, {50, 50, 50}, &house);
    Box({0, 0, 0}, {50, 50, 50});
    const Ray ray{{0, 0, -100}, {0, 0, 1}};
    EXPECT_EQ(Collisions::RayCastContextAction(ray, LayerHelper::InteractionMask, "Selectable"), &house);
    EXPECT_EQ(Collisions::RayCastContextAction(ray, LayerHelper::DefaultMask, "Selectable"), nullptr);
}

TEST(LayerHelper_, LeaveOutWhatTheFilterPicksWithAllBelowIt) {
    TestApp app;
    SceneObject& person = app.Objects().Create("person");
    SceneObject& bag = app.Objects().Create("bag", &person);
    const SceneObject &axe = app.Objects().Create("axe", &bag), &hat = app.Objects().Create("hat", &person);
    LayerHelper::SetLayer(person, 5, [](const SceneObject& object) { return object.Name == "bag"; });
    // Person and hat are on layer 5 each, which makes 10, while the bag and the axe below it stay
    // on 0.
    EXPECT_EQ(person.Layer() + hat.Layer(), 10);
    EXPECT_EQ(bag.Layer() + axe.Layer(), 0);
}

TEST(MeshCloner_, ClonesFollowTheirBodies) {
    TestApp app;
    SceneObject& person = app.Objects().Create("person");
    auto& body = app.Objects().Create("body", &person).AddComponent<SkinnedMeshRenderer>();
    SkinnedMeshRenderer* const bodies[] = {&body};
    MeshCloner cloner;
    cloner.OverrideRenderLayer(11);
    cloner.Add(person, bodies, nullptr);
    // Adding the same body again makes no second clone: the children stay the body and one clone.
    cloner.Add(person, bodies, nullptr);
    ASSERT_EQ(person.Children().size(), 2u);
    const SceneObject& clone = *person.Children()[1];
    EXPECT_EQ(clone.Name, "body clone");
    EXPECT_EQ(clone.Layer(), 11);

    body.Object().SetActive(false);
    cloner.RefreshModel(false);
    body.Object().SetActive(true);
    cloner.SetVisible(true);
    // The clone takes over its body's active state in RefreshModel, so neither waking the body nor
    // SetVisible shows it by itself.
    EXPECT_FALSE(clone.OwnActive()) << "until the next refresh";
    cloner.RefreshModel(false);
    EXPECT_TRUE(clone.IsActive());

    cloner.Remove(bodies);
    app.Frame();
    EXPECT_EQ(person.Children().size(), 1u);
}

TEST(WeightedCandidate_, AreDrawnAsOftenAsTheirWeightsSay) {
    struct Motion {
        float Weight;
        int Drawn = 0;
    };
    // The fixed seed makes the draws repeatable. Weight 1 out of 1 + 0 + 3 gives about 4000 / 4 =
    // 1000 draws, and weight 0 gives none.
    Random::Seed(5);
    std::vector<Motion> motions{{1}, {0}, {3}};
    for (int i = 0; i < 4000; ++i)
        ++WeightedCandidate::Select(motions)->Drawn;
    EXPECT_NEAR(motions[0].Drawn, 1000, 100);
    EXPECT_EQ(motions[1].Drawn, 0);
    motions.clear();
    EXPECT_EQ(WeightedCandidate::Select(motions), nullptr);
}
}
