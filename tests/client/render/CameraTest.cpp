/*
 * Checks camera movement by running frames of a test app and reading back the zoom, target and
 * position that result. The fixture puts the camera and its controller on one object, names a
 * local player and lets two frames pass, so that a test begins from a settled view at zoom 1. The
 * tests then give the controller, the touch input or the shaker something to do, advance the time
 * and compare.
 */
#include "render/CameraController.h"

#include <glm/geometric.hpp>

#include "engine/documents/Document.h"
#include "engine/input/FrameInput.h"
#include "engine/objects/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/Trail.h"
#include "player/PlayerBehavior.h"
#include "render/CameraShaker.h"
#include "render/MainCamera.h"
#include "tests/support/TestApp.h"

namespace {

using engine::Vec2;
using engine::Vec3;
using Ease = CameraEffects::Ease;

class CameraOfTheWorld : public testing::Test {
protected:
    CameraOfTheWorld() {
        eye.Place().SetLocalEulerAngles({35, 45, 0});
        eye.AddComponent<engine::Camera>();
        main = &eye.AddComponent<MainCamera>();
        controller = &eye.AddComponent<CameraController>();
        controller->SetZoom(1);
        PlayerBehavior::SetLocalPlayer(app.Objects().Create("player").AddComponent<PlayerBehavior>());
        app.Frames(2);
    }

    TestApp app;
    // Created through app, so app has to be declared above it.
    engine::SceneObject& eye = app.Objects().Create("camera");
    MainCamera* main;
    CameraController* controller;
};

TEST_F(CameraOfTheWorld, PlaysKeyframesOneAfterTheOther) {
    controller->Delay(1).ZoomRatio(2, 0.5f, Ease::Linear).Next().ZoomRatio(1, 0.5f, Ease::Linear);
    // A call goes on from where the last one stopped, so the times add up: 0.9, 1.25, 1.5 and 2.1
    // seconds.
    const auto zoomAfter = [&](double seconds) {
        app.Run(seconds);
        return main->Zoom();
    };
    EXPECT_FLOAT_EQ(zoomAfter(0.9), 1);
    // A quarter of a second after the delay the ratio is 1.5, and the zoom is its square, 2.25.
    // The full ratio of 2 gives 4.
    EXPECT_NEAR(zoomAfter(0.35), 2.25f, 0.2f) << "half-way to 2, which counts twice";
    EXPECT_NEAR(zoomAfter(0.25), 4, 0.2f);
    EXPECT_FLOAT_EQ(zoomAfter(0.6), 1);

    controller->Target(Vec3(400, 0, 0), 1, Ease::Linear);
    app.Run(0.5);
    EXPECT_NEAR(main->LastCameraTargetPos().x, 200, 10);
    controller->Target(nullptr, 1, Ease::Linear);
    app.Run(0.5);
    // Half of the way from 200 back to 0. Starting from 400 would give 200 here.
    EXPECT_NEAR(main->LastCameraTargetPos().x, 100, 10) << "from where it was, not from where it was going";
}

TEST_F(CameraOfTheWorld, IsFollowedByATrailBehindTheFinger) {
    engine::SceneObject& object =
        engine::Document("trail",
                         R"({"name": "trail", "components": {"Trail": {}, "MouseFollower": {"Trail": "@self"}}})")
            .Build();
    auto& trail = *object.Get<engine::Trail>();
    engine::CurrentInput().Touches = {{.Position = {200, 100}}};
    app.Frame();
    EXPECT_TRUE(trail.Emit);
    EXPECT_LT(glm::distance(Vec2(main->WorldToScreenPos(object.Place().Position())), Vec2(200, 100)), 1);
    engine::CurrentInput().Touches.clear();
    app.Frame();
    EXPECT_FALSE(trail.Emit);
}

TEST_F(CameraOfTheWorld, GivesWayAtTheEndOfTheRangeAndSpringsBack) {
    std::vector<float> pushes;
    controller->TryOverZoom.Add(*controller, [&](float push) { pushes.push_back(push); });
    controller->SetZoom(3);
    EXPECT_FLOAT_EQ(main->Zoom(), CameraController::DefaultMaxZoom);
    // The zoom is at its limit already, so this scroll can only stretch it, by less than 2.1
    // percent, until it springs back within 0.3 seconds.
    controller->AddScroll(0.5f);
    app.Frames(2);
    ASSERT_FALSE(pushes.empty());
    EXPECT_GT(pushes.front(), 0);
    EXPECT_GT(main->Zoom(), CameraController::DefaultMaxZoom);
    EXPECT_LT(main->Zoom(), CameraController::DefaultMaxZoom * 1.021f);
    app.Run(0.3);
    EXPECT_FLOAT_EQ(main->Zoom(), CameraController::DefaultMaxZoom);
}

TEST_F(CameraOfTheWorld, ShakesWeakerAndWeakerAndComesToRest) {
    auto& shaker = eye.AddComponent<CameraShaker>();
    app.Frame();
    const Vec3 rest = eye.Place().Position();
    // Returns the largest distance from rest during the next frames; the shake goes on from call
    // to call.
    const auto farthest = [&](int frames) {
        float distance = 0;
        for (int i = 0; i < frames; ++i) {
            app.Frame();
            distance = std::max(distance, glm::distance(rest, eye.Place().Position()));
        }
        return distance;
    };
    shaker.DamageShake(10'000);
    constexpr int Cycle = 10;  // frames
    const float first = farthest(Cycle);
    EXPECT_NEAR(first, glm::length(Vec2(10, 20)), 0.5f) << "half of the strongest shake";
    EXPECT_LT(farthest(Cycle), first * 0.6f);
    farthest(20);
    EXPECT_EQ(farthest(5), 0);
}
}
