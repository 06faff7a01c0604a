/*
 * Tests two timed things of combat: the beat of the resuscitation screen, and arrows that follow
 * their target. Both depend on how much time has been stepped, so the seconds given to Step and
 * fly are part of what is tested and can't be changed freely.
 */
#include "combat/CPRSystem.h"
#include "engine/objects/World.h"
#include "messages/entities/PlayerDisplay.h"
#include "player/fights/ProjectileController.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIBase.h"

namespace {

using engine::Vec3;

TEST(Resuscitation, CountsPressesThatComeWithTheBeat) {
    ScreenTest ui{{{"CPRGroup", ""}}};
    ui.Step(0.1);
    EXPECT_FALSE(UIBase::HasOpendUI());
    CPRSystem::Instance().CPRStarted();
    // Time is measured from CPRStarted, so a change to the fall of the beats moves the moment at
    // which this tap counts.
    ui.Step(4.4);  // the first beat has come down to the chest
    ui.Tap("CPRGroup/Chest");
    ui.Step(0.1);
    EXPECT_EQ(ui.PrintedText("CPRGroup/Hits"), "1/10");
    // A second tap right after the first falls between two beats, so the count has to stay at one.
    ui.Tap("CPRGroup/Chest");
    ui.Step(0.1);
    EXPECT_EQ(ui.PrintedText("CPRGroup/Hits"), "1/10") << "the next one is still far";
    EXPECT_TRUE(UIBase::HasOpendUI());
    // The screen has no other way out in this test: the interruption alone must close it.
    CPRSystem::Instance().CPRInterrupted();
    ui.Step(0.1);
    EXPECT_FALSE(UIBase::HasOpendUI());
}

TEST(Projectiles, FlyToWhomTheyAreShotAtAndStayInHim) {
    UiTest ui;
    ui.Build(R"({ "name": "Effects", "components": { "DamageEffectManager": { "_projectileSets": [
        { "ProjectilePrefab": { "Path": "models/projectiles/arrow.prefab" }, "Speed": 1000, "StickToTarget": true }] } } })");
    engine::SceneObject& hand = ui.App.Objects().Create("hand");
    engine::SceneObject& target = ui.App.Objects().Create("target");
    target.Place().SetPosition({0, 0, 1000});
    ProjectileController bow(hand);
    Messages::WeaponDisplayInfo weapon;
    weapon.Projectile = "Arrow";
    bow.SetWeaponData(weapon);
    ui.Step(0.2);
    ASSERT_TRUE(bow.ProjectileWeaponEquipped());
    // Distance by speed: 500 / 1000 = 0.5 seconds. The speed comes from the projectile set in the
    // scene above.
    EXPECT_FLOAT_EQ(bow.EstimateLaunchingTime(500), 0.5f);

    std::vector<Vec3> hits;
    bow.OnShootProjectile(&target, Vec3(0), [&](const Vec3& place) { hits.push_back(place); });
    // UpdateProjectiles has to be called for every frame, since the controller is a plain object
    // here with no component to drive it.
    const auto fly = [&](double seconds) {
        for (double time = 0; time < seconds; time += TestApp::FrameTime) {
            bow.UpdateProjectiles();
            ui.Step();
        }
    };
    // The target is 1000 away at a speed of 1000, so the arrow needs a second and can't have hit
    // after 0.9.
    fly(0.9);
    EXPECT_TRUE(hits.empty());
    // The target moves away while the arrow has flown about 900. The remaining 300 take 0.3
    // seconds, so 0.5 are enough, and the hit must be at 1200 and not at the old 1000.
    target.Place().SetPosition({0, 0, 1200});
    fly(0.5);
    ASSERT_EQ(hits.size(), 1);
    EXPECT_NEAR(hits[0].z, 1200, 1) << "it follows who moves";
}
}
