/*
 * Checks the life of scene objects: when the hooks of their components run, how trees are built
 * and taken down, and where objects stand under a parent. The test components write lines such as
 * "a create" into one shared list, and Taken empties it, so each comparison covers only what
 * happened since the last. Destroy merely marks an object; it is taken down at the end of the next
 * frame.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/objects/World.h"
#include "tests/support/TestApp.h"

namespace {

using namespace engine;
using testing::ElementsAre;

// Outlives the world of each test, so SetUp has to clear what an earlier test left behind.
std::vector<std::string> calls;

class Teller : public Component {
public:
    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnFirstFrame() override { Tell("first"); }
    void OnFrame() override { Tell("frame"); }
    void OnLateFrame() override { Tell("late"); }
    void OnDisable() override { Tell("disable"); }
    void OnDestroy() override { Tell("destroy"); }

private:
    void Tell(const char* what) { calls.push_back(Object().Name + " " + what); }
};

class World_ : public testing::Test {
protected:
    void SetUp() override { calls.clear(); }
    std::vector<std::string> Taken() { return std::exchange(calls, {}); }

    TestApp app;
};

TEST_F(World_, CallsTheHooksOfAnObjectInTheOrderOfItsLife) {
    SceneObject& object = app.Objects().Create("a");
    object.AddComponent<Teller>();
    EXPECT_THAT(Taken(), ElementsAre("a create", "a enable"));
    app.Frame();
    EXPECT_THAT(Taken(), ElementsAre("a first", "a frame", "a late"));
    object.SetActive(false);
    app.Frame();
    object.SetActive(true);
    app.Frame();
    // The frame spent inactive leaves no trace, and "a first" does not come again after waking.
    EXPECT_THAT(Taken(), ElementsAre("a disable", "a enable", "a frame", "a late"));
    Destroy(object);
    EXPECT_TRUE(Taken().empty());
    app.Frame();
    // A marked object still lives through its last frame in full before it is disabled and
    // destroyed.
    EXPECT_THAT(Taken(), ElementsAre("a frame", "a late", "a disable", "a destroy"));
}

TEST_F(World_, WaitsWithInactiveObjectsUntilTheyAreFirstActive) {
    SceneObject& parent = app.Objects().Create("parent");
    // Set before the child exists, so the child has not been active for a moment and even its
    // OnCreate has to wait.
    parent.SetActive(false);
    SceneObject& child = app.Objects().Create("child", &parent);
    child.AddComponent<Teller>();
    app.Frame();
    EXPECT_TRUE(Taken().empty());
    parent.SetActive(true);
    EXPECT_THAT(Taken(), ElementsAre("child create", "child enable"));
}

TEST_F(World_, BuildsAWholeTreeBeforeAnythingInItRuns) {
    SceneObject& root = app.Objects().BeginBuilding("root");
    root.AddComponent<Teller>();
    app.Objects().BeginBuilding("leaf", &root).AddComponent<Teller>();
    EXPECT_TRUE(Taken().empty());
    // Finishing the root finishes the leaf as well. An object gets both its hooks before its
    // children get theirs.
    app.Objects().FinishBuilding(root);
    EXPECT_THAT(Taken(), ElementsAre("root create", "root enable", "leaf create", "leaf enable"));
}

TEST_F(World_, EmptiesReferencesWhenADestroyedObjectGoes) {
    SceneObject& parent = app.Objects().Create("parent");
    SceneObject& child = app.Objects().Create("child", &parent);
    const Ref<Teller> teller = &child.AddComponent<Teller>();
    const Ref<SceneObject> object = &child;
    // Marks the child along with its parent.
    Destroy(parent);
    EXPECT_TRUE(object && teller) << "it exists until the end of the frame";
    app.Frame();
    EXPECT_FALSE(object || teller);
    // The new object may be put where the old one was; the old reference must stay empty all the
    // same.
    app.Objects().Create("another takes the place");
    EXPECT_FALSE(object);
}

// Says when it goes, and whether its child still stands.
class Leaver : public Component {
public:
    Signal<> Left;
    // Tells the listeners first, then notes whether the child is still attached.
    void OnDisable() override {
        Left();
        calls.push_back(Object().Children().empty() ? "alone" : "with its child");
    }
};

TEST_F(World_, TakesDownATreeThatStillHasAllItsParts) {
    SceneObject& parent = app.Objects().Create("parent");
    SceneObject& other = app.Objects().Create("other");
    const Ref<SceneObject> part = &app.Objects().Create("part", &other);
    auto& leaver = parent.AddComponent<Leaver>();
    app.Objects().Create("child", &parent).AddComponent<Teller>();
    // Drops "child create" and "child enable", which are of no interest here.
    Taken();
    leaver.Left.Add(other, [part] { calls.push_back(part ? "complete" : "in pieces"); });
    // Marked before the parent, so taking down one tree after the other would have removed the
    // part by the time Left is raised. "complete" shows that disabling comes first for all marked
    // trees, and "child destroy" follows only after that.
    Destroy(other);
    Destroy(parent);
    app.Frame();
    EXPECT_THAT(Taken(), ElementsAre("child first", "child frame", "child late", "child disable", "complete",
                                     "with its child", "child destroy"));
}

// Puts its child somewhere else when it goes.
class Rescuer : public Component {
public:
    // Needs at least one child, since front() of an empty list is undefined.
    void OnDestroy() override { Object().Children().front()->SetParent(nullptr); }
};

TEST_F(World_, TakesDownWhatLeavesItsTreeAtTheLastMoment) {
    SceneObject& parent = app.Objects().Create("parent");
    parent.AddComponent<Rescuer>();
    const Ref<SceneObject> child = &app.Objects().Create("child", &parent);
    Destroy(parent);
    app.Frame();
    // The child was marked together with its parent, so moving out of the tree in OnDestroy does
    // not save it.
    EXPECT_FALSE(child);
}

class Breaking : public Component {
public:
    void OnFrame() override { throw std::runtime_error("broken"); }
};

TEST_F(World_, GoesOnWithTheFrameWhenAComponentThrows) {
    app.Objects().Create("bad").AddComponent<Breaking>();
    app.Objects().Create("good").AddComponent<Teller>();
    app.Frame();
    EXPECT_THAT(Taken(), testing::Contains("good frame"));
    // The exception ends up in the log as a single error and costs the other objects nothing.
    EXPECT_EQ(app.Log.Errors(), 1);
    EXPECT_TRUE(app.Log.Has("broken"));
}

TEST_F(World_, KeepsTheWorldPlaceUnderANewParent) {
    SceneObject& island = app.Objects().Create("island");
    island.Place().SetLocalPosition({10, 0, 0});
    island.Place().SetLocalEulerAngles({0, 90, 0});
    island.Place().SetLocalScale({2, 2, 2});
    SceneObject& bird = app.Objects().Create("bird");
    bird.Place().SetPosition({1, 2, 3});
    // By default the world place is kept, so the local one has to undo the island's shift, turn
    // and scale: (1, 2, 3) becomes (-1.5, 1, -4.5), with a local scale of 0.5.
    bird.SetParent(&island);
    EXPECT_LT(glm::distance(bird.Place().Position(), Vec3(1, 2, 3)), 1e-4f);
    EXPECT_NEAR(bird.Place().WorldScale().x, 1, 1e-4f);
    // With false the local values are kept instead, and the bird jumps to (-1.5, 1, -4.5) in the
    // world.
    bird.SetParent(nullptr, false);
    EXPECT_GT(glm::distance(bird.Place().Position(), Vec3(1, 2, 3)), 1.0f);
}

TEST(Transform_, LooksWhereTheLeftHandedWorldSays) {
    const struct {
        // Forward is where +z ends up and Right where +x does. A positive turn about y swings the
        // view to the right, one about x tips it down.
        Vec3 Degrees, Forward, Right;
    } turns[] = {
        {{0, 0, 0}, {0, 0, 1}, {1, 0, 0}}, {{0, 90, 0}, {1, 0, 0}, {0, 0, -1}}, {{90, 0, 0}, {0, -1, 0}, {1, 0, 0}}};
    for (const auto& turn : turns) {
        const Quat rotation = FromEulerAngles(turn.Degrees);
        EXPECT_LT(glm::distance(rotation * Vec3(0, 0, 1), turn.Forward), 1e-5f)
            << turn.Degrees.x << ' ' << turn.Degrees.y;
        EXPECT_LT(glm::distance(rotation * Vec3(1, 0, 0), turn.Right), 1e-5f);
    }
    // 250 has to come back as 250, not as -110, which is the same turn.
    const Vec3 degrees{20, 250, 30};
    EXPECT_LT(glm::distance(ToEulerAngles(FromEulerAngles(degrees)), degrees), 1e-2f);
    EXPECT_LT(glm::distance(LookRotation({3, 1, -2}) * Vec3(0, 0, 1), glm::normalize(Vec3(3, 1, -2))), 1e-5f);
}
}
