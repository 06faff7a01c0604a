/*
 * Poses a small skeleton with clips and checks the height of one bone after a known time. Each
 * test adds clips that raise the arm, plays or weighs their states, runs the app and compares the
 * local position, so an expected height follows from clip time, wrap mode and weight. Other tests
 * cover events sent by name, copies of the body, and code that moves bones itself. The last test
 * checks the curve type by its values alone.
 */
#include "engine/animation/ClipPlayer.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/documents/Clone.h"
#include "engine/math/Curve.h"
#include "engine/objects/ReflectComponent.h"
#include "tests/support/TestApp.h"

using namespace engine;
using testing::ElementsAre;

namespace {
// Hears clip events. The list is static and so outlives a test, which is why it must be cleared
// before use, and OnStep has to be listed under CALLS to be reached by its name.
class Listener : public Component {
public:
    static inline std::vector<std::string> Heard;
    void OnStep(const std::string& foot) { Heard.push_back(foot); }
    REFLECTED_COMPONENT(Listener)
};
REFLECT_COMPONENT(Listener, Component, FIELDS(), CALLS(OnStep))

// The arm rises to `height` in a second.
std::shared_ptr<Clip> Raise(std::string name, float height) {
    auto clip = std::make_shared<Clip>();
    clip->Name = std::move(name);
    clip->Length = 1;
    // The track holds its key times first and then one position for each, so at time t within the
    // second the arm is at height * t. The path is relative to the object with the player.
    clip->Tracks.push_back({.Path = "Bip001/Arm", .Position = {{0, 1}, {{0, 0, 0}, {0, height, 0}}}});
    return clip;
}

// The members depend on their order: the app makes the objects, and the arm hangs under "Bip001"
// under the body, which is the path the clips name.
class ClipPlayerTest : public testing::Test {
protected:
    TestApp app;
    SceneObject& body = app.Objects().Create("Body");
    SceneObject& arm = app.Objects().Create("Arm", &app.Objects().Create("Bip001", &body));
    ClipPlayer& player = body.AddComponent<ClipPlayer>();

    float Height() const { return arm.Place().LocalPosition().y; }
};
}

TEST_F(ClipPlayerTest, PlaysAClipOnceAndKeepsItsLastPose) {
    player.AddClip(Raise("wave", 10));
    EXPECT_FALSE(player.Play("dance"));
    ASSERT_TRUE(player.Play("wave"));
    app.Run(0.5);
    EXPECT_NEAR(Height(), 5, 0.01);
    // At 1.1 seconds the clip is over: its state switches itself off, yet the bone keeps the pose
    // of the last key.
    app.Run(0.6);
    EXPECT_FALSE(player.Find("wave")->Enabled);
    EXPECT_FLOAT_EQ(Height(), 10);
}

TEST_F(ClipPlayerTest, WrapsTheTimeAsTheStateSays) {
    // After 1.25 seconds of a one-second clip, Loop is at 0.25 and gives 2.5, PingPong is on its
    // way back at 0.75 and gives 7.5, and the other two hold the end. Only Once stops, and its
    // time goes back to 0.
    const std::tuple<WrapMode, float, bool> poses[] = {{WrapMode::Loop, 2.5f, true},
                                                       {WrapMode::PingPong, 7.5f, true},
                                                       {WrapMode::ClampForever, 10, true},
                                                       {WrapMode::Once, 10, false}};
    player.AddClip(Raise("wave", 10));
    for (const auto& [wrap, height, goesOn] : poses) {
        // Stopping first makes each round start from time 0, though the state of the round before
        // may still be running.
        player.Stop();
        player.Find("wave")->Wrap = wrap;
        player.Play("wave");
        app.Run(1.25);
        EXPECT_NEAR(Height(), height, 0.01) << static_cast<int>(wrap);
        EXPECT_EQ(player.IsPlaying("wave"), goesOn);
        EXPECT_NEAR(player.Find("wave")->Time, goesOn ? 1.25 : 0, 0.01);  // grows past the length
    }
}

TEST_F(ClipPlayerTest, CrossFadesAndMixesByWeight) {
    player.AddClip(Raise("low", 0)).Wrap = WrapMode::Loop;
    player.AddClip(Raise("high", 10)).Wrap = WrapMode::ClampForever;
    player.Play("low");
    app.Frame();
    player.CrossFade("high", 1);
    // Frozen at its end, "high" gives 10 throughout, so the height shows nothing but the fade: a
    // quarter of the way it is 0.75 * 0 + 0.25 * 10 = 2.5.
    player.Find("high")->Speed = 0;
    player.Find("high")->Time = 1;
    app.Run(0.25);
    EXPECT_NEAR(Height(), 2.5, 0.01);
    app.Run(1);
    EXPECT_NEAR(Height(), 10, 0.01);
    EXPECT_FALSE(player.IsPlaying("low"));

    // As a blend tree does: states enabled and weighed by code.
    ClipState& low = *player.Find("low");
    low.Enabled = true;
    low.Weight = 3;
    // Sampling poses the bones at once, without a frame. Weights are shared out by their sum: (3 *
    // 0 + 1 * 10) / 4 = 2.5.
    player.Sample();
    EXPECT_NEAR(Height(), 2.5, 0.01);
}

TEST_F(ClipPlayerTest, CodeMayMoveBonesAfterTheyArePosed) {
    struct Lifter : Component {
        Ref<SceneObject> Bone;
        // Late frames come after the clips have posed the bones. The clip sets the bone anew in
        // each frame, so the 100 does not pile up: 5 + 100 = 105.
        void OnLateFrame() override { Bone->Place().SetLocalPosition(Bone->Place().LocalPosition() + Vec3(0, 100, 0)); }
    };
    player.AddClip(Raise("wave", 10));
    player.Play("wave");
    app.Objects().Create("Late").AddComponent<Lifter>().Bone = &arm;
    app.Run(0.5);
    EXPECT_NEAR(Height(), 105, 0.01);
}

TEST_F(ClipPlayerTest, ABoneRestsInClipsThatLeaveItOut) {
    // This height is set before any clip plays and becomes the one the arm rests at.
    arm.Place().SetLocalPosition({0, 3, 0});
    player.AddClip(Raise("wave", 10));
    // The clip has no tracks and no name of its own, so the name is given when it is added.
    auto stand = std::make_shared<Clip>();
    stand->Length = 1;
    player.AddClip(stand, "stand");
    player.Play("wave");
    app.Run(1.2);
    EXPECT_FLOAT_EQ(Height(), 10);
    // "stand" says nothing about the arm, so the arm goes from the last pose of "wave" back to its
    // rest at 3. That happens once, and the 8 set below stays.
    player.Play("stand");
    app.Frame();
    EXPECT_FLOAT_EQ(Height(), 3);
    arm.Place().SetLocalPosition({0, 8, 0});
    app.Frame();
    EXPECT_FLOAT_EQ(Height(), 8) << "from then on, code may move it";
}

TEST_F(ClipPlayerTest, AnAdditiveClipDoesNotAddUp) {
    player.AddClip(Raise("wave", 10));
    player.AddClip(Raise("jolt", 1)).IsAdditive = true;
    player.Play("wave");
    app.Run(1.2);
    ClipState& jolt = *player.Find("jolt");
    jolt.Enabled = true;
    jolt.Weight = 1;
    // Halfway through, "jolt" adds 0.5 to the 10 that "wave" left behind. Adding to the previous
    // frame's result instead would make the height grow with each frame.
    app.Run(0.5);
    EXPECT_NEAR(Height(), 10.5, 0.05);
}

TEST_F(ClipPlayerTest, EventsAreSentOnceARound) {
    Listener::Heard.clear();
    body.AddComponent<Listener>();
    auto walk = Raise("walk", 1);
    walk->Events = {{0, "OnStep", "left"}, {0.5f, "OnStep", "right"}};
    player.AddClip(walk).Wrap = WrapMode::Loop;
    player.Play("walk");
    // In 1.75 seconds the loop passes 0, 0.5, 1 and 1.5, so each foot is heard twice, and the
    // event at time 0 is sent at the very start too.
    app.Run(1.75);
    EXPECT_THAT(Listener::Heard, ElementsAre("left", "right", "left", "right"));
}

TEST_F(ClipPlayerTest, ACopyPlaysOnItsOwnBones) {
    player.AddClip(Raise("wave", 10));
    SceneObject& copy = Clone(body);
    // The copy has the clip without another AddClip, and its tracks move the arm below the copy,
    // not the original one.
    copy.Get<ClipPlayer>()->Play("wave");
    app.Run(0.5);
    EXPECT_NEAR(copy.FindBelow("Arm")->Place().LocalPosition().y, 5, 0.01);
    EXPECT_EQ(Height(), 0);
}

TEST(Curve, PassesThroughItsKeysWithTheirSlopes) {
    // A key is time, value and the slopes on its two sides. With flat slopes the curve is 10 *
    // (3s² - 2s³) for s = t / 2, so t = 0.5 gives 10 * (0.1875 - 0.03125) = 1.5625. Outside the
    // keys the end values hold, and a curve without keys gives 0.
    const Curve ease{{0, 0, 0, 0}, {2, 10, 0, 0}};
    EXPECT_FLOAT_EQ(ease.At(-1), 0);
    EXPECT_FLOAT_EQ(ease.At(1), 5);
    EXPECT_NEAR(ease.At(0.5f), 1.5625, 1e-4);
    EXPECT_FLOAT_EQ(ease.At(9), 10);
    EXPECT_FLOAT_EQ(Curve::Linear(1, 4, 3, 8).At(1.5f), 5);
    EXPECT_FLOAT_EQ(Curve().At(1), 0);
}
