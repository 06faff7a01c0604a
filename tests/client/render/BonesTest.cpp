/*
 * Poses a small skeleton by hand and checks what works on top of it: clothes that follow the
 * body's bones, the jolt of a hit, the head turning to a target, soft hair and a rope. The fixture
 * builds the body anew for each test, gives it a local player and runs one frame. No animation
 * plays, so whatever a controller leaves in a bone stays there, and some tests reset or turn bones
 * themselves between frames.
 */
#include <cmath>

#include <glm/geometric.hpp>

#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/MeshRenderer.h"
#include "player/PlayerBehavior.h"
#include "render/bones/BoneFlinchingController.h"
#include "render/bones/BoneLookAtTarget.h"
#include "render/bones/BoneMergeable.h"
#include "render/bones/IPosedBody.h"
#include "render/bones/JiggleBonesController.h"
#include "render/bones/Rope.h"
#include "tests/support/TestApp.h"

// Says yes to each question that could keep the bone controllers from working, so the tests need
// no real character.
class BodyOfTests : public engine::Component, public IPosedBody {
public:
    bool IsAlive() const override { return true; }
    bool WillBeRendered() const override { return true; }
    bool IsLookAtAvailable() const override { return true; }
    engine::Vec3 CurrentPosition() const override { return Place().Position(); }
    engine::Vec3 InteractionPosition() override { return Place().Position(); }
    // Whatever part is asked for, the head is given.
    engine::SceneObject* GetBodyPartTransform(Shared::Battle::BodyPart, bool) override {
        return Object().FindBelow("Bip001_Head");
    }
    REFLECTED_COMPONENT(BodyOfTests)
};
REFLECT_COMPONENT(BodyOfTests, engine::Component, FIELDS(), CALLS())

namespace {

using engine::SceneObject;
using engine::Vec3;

// Heights add up from the root at 100: the spine is there, too, the head at 160, the hair at 170
// and the left hand at 100 + 40 - 50 = 90. The hand hangs below the spine, so a turn of the spine
// would carry it along.
constexpr const char* Body = R"({"name": "body", "components": {"BodyOfTests": {}, "BoneFlinchingController": {},
        "BoneLookAtTarget": {"_fixBoneRotation": [0, 0, 0]}},
    "children": [{"name": "mesh", "children": [{"name": "Bip001", "at": [0, 100, 0], "children": [{"name": "Bip001_Spine", "children": [
        {"name": "Bip001_Head", "at": [0, 60, 0], "children": [{"name": "hair", "id": "hair", "at": [0, 10, 0]}]},
        {"name": "Bip001_L_Arm", "at": [20, 40, 0], "children": [{"name": "Bip001_L_Hand", "at": [0, -50, 0]}]}]}]}]}]})";

class Bones : public testing::Test {
protected:
    Bones() {
        PlayerBehavior::SetLocalPlayer(app.Objects().Create("player").AddComponent<PlayerBehavior>());
        app.Frame();
    }
    // Only for bones that exist, as the result is dereferenced; checks for bones that may be gone
    // ask the body directly.
    SceneObject& Find(std::string_view name) { return *body.FindBelow(name); }

    TestApp app;
    SceneObject& body = engine::Document("body", Body).Build();
};

TEST_F(Bones, OfClothesFollowTheBodyUntilTheyAreTakenOff) {
    BoneMergeable wardrobe(&Find("mesh"), &Find("Bip001"));
    std::size_t attached = 0, detached = 0;
    wardrobe.BoneAttached.Add([&](const auto& meshes) { attached += meshes.size(); });
    wardrobe.BoneDetached.Add([&](const auto& meshes) { detached += meshes.size(); });
    SceneObject& hat =
        engine::Document("hat", R"({"name": "hat", "components": {"SkinnedMeshRenderer": {}}, "children": [
        {"name": "Bip001_Head", "children": [{"name": "feather", "at": [0, 5, 0]}]}]})")
            .Build();
    wardrobe.AttachBoneMerge(hat);
    // Attaching the same hat again must neither add it twice nor tell of it twice.
    wardrobe.AttachBoneMerge(hat);
    EXPECT_EQ(attached, 1u);
    EXPECT_EQ(hat.Parent()->Name, "Equipment");

    // The feather follows through the head of the same name: 100 for the root, 7 for the raised
    // spine, 60 for the head and 5 of its own make 172.
    Find("Bip001_Spine").Place().SetLocalPosition({0, 7, 0});
    wardrobe.UpdateBoneMergeSet();
    EXPECT_EQ(hat.FindBelow("feather")->Place().Position(), Vec3(0, 172, 0));

    hat.SetActive(false);
    wardrobe.DetachBoneMerge(hat);
    EXPECT_EQ(detached, 1u) << "hidden meshes have to be named, too";
}

TEST_F(Bones, JoltWhereTheBodyIsHitWhileTheHandsStay) {
    // The strength of the jolt over time in seconds: full at 0.06, about half at 0.5 and nothing
    // at 2.
    EXPECT_FLOAT_EQ(BoneFlinchingController::SampleFlinching(0.06f), 1);
    EXPECT_NEAR(BoneFlinchingController::SampleFlinching(0.5f), 0.487f, 0.001f);
    EXPECT_FLOAT_EQ(BoneFlinchingController::SampleFlinching(2), 0);

    const Vec3 hand = Find("Bip001_L_Hand").Place().Position();
    body.Get<BoneFlinchingController>()->TakeBoneFlinching(&Find("Bip001_Spine"));
    // A few frames in, the spine is clearly turned while the hand is where it was, so the arm has
    // to make up for the turn.
    app.Frames(6);
    EXPECT_GT(std::abs(Find("Bip001_Spine").Place().LocalRotation().x), 0.01f);
    EXPECT_LT(glm::distance(hand, Find("Bip001_L_Hand").Place().Position()), 0.01f);

    // No motion poses the bones here: the jolt itself has to leave them as they were.
    app.Frames(70);
    // The comparison is exact: small remains of turning to and fro would fail it.
    EXPECT_EQ(Find("Bip001_Spine").Place().LocalRotation(), engine::Quat(1, 0, 0, 0));
    EXPECT_EQ(Find("Bip001_L_Hand").Place().LocalPosition(), Vec3(0, -50, 0));
}

TEST_F(Bones, JoltNoFartherWhenTheBodyIsTurnedMeanwhile) {
    // Animals turn their root bone a little in each frame, on top of what it is.
    engine::Transform& root = Find("Bip001").Place();
    float least = 1;
    body.Get<BoneFlinchingController>()->TakeBoneFlinching(&Find("Bip001"));
    for (int i = 0; i < 70; ++i) {
        app.Frame();
        // The height of the root's upward axis is the cosine of its tilt. Turning about the
        // vertical does not change it, so only the jolt can lower it.
        least = std::min(least, (root.Rotation() * Vec3(0, 1, 0)).y);
        // The turn is added to whatever the bone holds. A jolt left in there would be taken as
        // part of the pose and pile up frame by frame.
        root.SetLocalRotation(engine::FromEulerAngles({0, 0.1f, 0}) * root.LocalRotation());
    }
    // Below 0.99 the root has tilted by more than 8 degrees, and above 0.7 it stays within about
    // 45.
    EXPECT_LT(least, 0.99f);
    EXPECT_GT(least, 0.7f) << "it is turned over";
}

TEST_F(Bones, OfTheHeadTurnToTheTargetAroundTheFront) {
    SceneObject& fire = app.Objects().Create("fire");
    // The fire is as high as the head, at 160, so the head only has to turn sideways.
    fire.Place().SetPosition({500, 160, 0});
    auto& look = *body.Get<BoneLookAtTarget>();
    // Keeps the target set here from being exchanged for another.
    look.AutoChangeTarget = false;
    look.SetLookTarget(&fire, false);
    const auto facing = [&](double seconds) {
        // No motion poses the bones here.
        for (int i = 0; i < static_cast<int>(seconds * 60); ++i) {
            // The head is put straight before each frame, as an animation would do; otherwise each
            // turn would come on top of the last.
            Find("Bip001_Head").Place().SetLocalRotation({1, 0, 0, 0});
            app.Frame();
        }
        return Find("Bip001_Head").Place().Forward();
    };
    EXPECT_GT(facing(4).x, 0.98f);
    // The target is now behind the body and a little to the other side. The short way from the
    // first target leads over the back, so the head has to come round by the front.
    fire.Place().SetPosition({-100, 160, -500});
    const Vec3 back = facing(6);
    EXPECT_LT(back.x, -0.8f) << "as far to its side as the neck allows";
    // Straight at the target, z would be about -0.98. Here -0.5, with x near -0.87, means the head
    // stops 120 degrees from the front.
    EXPECT_NEAR(back.z, -0.5f, 0.05f);
}

TEST_F(Bones, ThatAreSoftSwingBackToTheirRest) {
    auto& hair =
        engine::Document("hair", R"({"name": "wig", "components": {"JiggleBonesController": {"_jiggleBonesData": [
        {"Bone": "@lock", "Length": 20, "YawStiffness": 200, "YawDamping": 12, "PitchStiffness": 200, "PitchDamping": 12, "AngleLimit": 60}]}},
        "children": [{"name": "Bip001_Head", "children": [{"name": "lock", "id": "lock"}]}]})")
            .Build();
    auto& jiggle = body.AddComponent<JiggleBonesController>();
    // The wig's settings move to the body's own controller, and its lock is hung below the body's
    // head. The 3 is the key by which Remove takes them off again.
    jiggle.Add(*hair.Get<JiggleBonesController>(), {&Find("Bip001_Head")}, 3);
    ASSERT_TRUE(body.FindBelow("lock"));
    // The lock points along its own negative x axis.
    const auto direction = [&] { return Find("lock").Place().Rotation() * Vec3(-1, 0, 0); };
    app.Frames(2);
    EXPECT_GT(direction().x, -1.01f);
    EXPECT_LT(direction().x, -0.99f);

    // The head jumps by 40 degrees. A lock that stayed behind entirely would give cos 40 = 0.77,
    // one at rest gives 1.
    Find("Bip001_Head").Place().SetLocalEulerAngles({0, 40, 0});
    const Vec3 rest = Find("Bip001_Head").Place().Rotation() * Vec3(-1, 0, 0);
    app.Frame();
    EXPECT_LT(glm::dot(direction(), rest), 0.9f) << "it lags behind";
    app.Run(3);
    EXPECT_GT(glm::dot(direction(), rest), 0.999f);

    jiggle.Remove(3);
    // The lock is looked for only after a frame has passed since the removal.
    app.Frame();
    EXPECT_FALSE(body.FindBelow("lock"));
}

TEST_F(Bones, OfARopeSagBetweenItsEnds) {
    SceneObject& rope =
        engine::Document(
            "rope",
            R"({"name": "rope", "components": {"Rope": {"_bones": ["@self/0", "@self/1", "@self/2", "@self/3", "@self/4"]}, "SkinnedMeshRenderer": {}},
        "children": [{"name": "0"}, {"name": "1"}, {"name": "2"}, {"name": "3"}, {"name": "4"}]})")
            .Build();
    SceneObject &bit = app.Objects().Create("bit"), &hand = app.Objects().Create("hand");
    bit.Place().SetPosition({0, 200, 0});
    hand.Place().SetPosition({0, 200, 100});
    auto& chain = *rope.Get<Rope>();
    // The ends are 100 apart and the rope is 140 long, so it has to sag. Five bones make four
    // pieces of 35.
    chain.Init(hand, bit, 140, 0);
    // The rope is moved by direct calls, without frames of the app, until it has come to rest.
    for (int frame = 0; frame < 200; ++frame)
        chain.UpdateBones();
    const auto at = [&](const char* bone) { return rope.FindBelow(bone)->Place().Position(); };
    // Pulled into a sharp V, two halves of 70 over 50 each would drop by about 49, to 151. A soft
    // curve hangs a little higher, hence 155 with some room.
    EXPECT_NEAR(at("2").y, 155, 12);
    EXPECT_NEAR(at("2").z, 50, 3);
    // The last bone has to sit exactly on its end, not just near it.
    EXPECT_EQ(at("4"), bit.Place().Position());
    EXPECT_NEAR(glm::distance(at("1"), at("2")), 35, 4) << "it hardly stretches";
}
}
