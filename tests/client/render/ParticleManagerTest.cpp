/*
 * Checks how particles are emitted by template name, found again by id and reused from a pool of
 * limited size. Emit returns an id at once, while the particle itself turns up some frames later,
 * so the tests run frames before they ask for it. The fixture writes its own looping template into
 * a temporary folder, and looping keeps a particle from ending by itself during a test.
 */
#include "render/particles/ParticleManager.h"

#include "engine/assets/Assets.h"
#include "engine/files/WholeFile.h"
#include "engine/objects/Transform.h"
#include "engine/render/ParticleSystem.h"
#include "tests/support/TestApp.h"

namespace {

using engine::Vec3;

class Particles : public testing::Test {
protected:
    Particles() {
        engine::ReplaceFile(folder.Path / "dust.prefab",
                            R"({"name": "Dust", "components": {"ParticleSystem": {"Loops": true, "Rate": 20}}})");
        engine::Assets::UseFolder(folder.Path);
        manager = ParticleManager::Instance();
    }
    // Runs before the members are destroyed, so the assets leave the temporary folder while it
    // still exists.
    ~Particles() override { engine::Assets::UseOwnFolders(); }

    int Emit(ParticleManager::ParticleEmitParam param = {}) { return ParticleManager::Emit("dust", param); }

    TemporaryFolder folder;
    TestApp app;
    ParticleManager* manager;
};

TEST_F(Particles, AppearWhenTheirTemplateIsThereUnlessTheyWereStopped) {
    engine::SceneObject& parent = app.Objects().Create("parent");
    engine::SceneObject& gone = app.Objects().Create("gone");
    int seen = 0;
    const int wanted = Emit({.Position = {10, 40, 0}, .FollowingParent = &parent, .UseLocalPosition = true});
    // No frame has passed yet, so the stop and the destroyed parent below meet requests that are
    // still waiting.
    const int stopped = Emit(), orphan = Emit({.FollowingParent = &gone});
    // Registered by id before there is a particle; it has to run once, not once a frame.
    manager->RegisterAction(wanted, [&](engine::SceneObject&) { ++seen; });
    ParticleManager::Stop(stopped, false);
    engine::Destroy(gone);
    app.Frames(5);
    ASSERT_TRUE(manager->GetParticleIfLoaded(wanted));
    EXPECT_EQ(manager->GetParticleIfLoaded(wanted)->Place().Position(), Vec3(10, 40, 0));
    EXPECT_EQ(seen, 1);
    EXPECT_FALSE(manager->GetParticleIfLoaded(stopped));
    EXPECT_FALSE(manager->GetParticleIfLoaded(orphan));
    EXPECT_EQ(ParticleManager::Emit("", {}), ParticleManager::Invalid);
    EXPECT_EQ(app.Log.Errors(), 0) << app.Log.Texts();
}

TEST_F(Particles, AreUsedAgainTheOldestFirstWhenThereAreMany) {
    // With room for two, the third emission takes the particle of the first id, which then finds
    // nothing.
    manager->SetPoolSize("dust", 2);
    std::vector<int> ids;
    for (int i = 0; i < 3; ++i) {
        ids.push_back(Emit());
        app.Frames(5);
    }
    EXPECT_FALSE(manager->GetParticleIfLoaded(ids[0]));
    EXPECT_TRUE(manager->GetParticleIfLoaded(ids[1]));
    EXPECT_TRUE(manager->GetParticleIfLoaded(ids[2]));

    // One that rests is taken anew, and the old id has no power over it any more.
    ParticleManager::Stop(ids[1], true);
    app.Frame();
    const int again = Emit();
    app.Frame();
    ParticleManager::Stop(ids[1], true);
    app.Frames(3);
    ASSERT_TRUE(manager->GetParticleIfLoaded(again));
    EXPECT_TRUE(manager->GetParticleIfLoaded(again)->IsActive());
}

TEST_F(Particles, OfAnObjectThatIsHiddenGoBackAndCanBeEmittedAtOnce) {
    engine::SceneObject& parent = app.Objects().Create("parent");
    // A pool of one leaves the second emission nothing to take but the particle whose parent was
    // hidden.
    manager->SetPoolSize("dust", 1);
    Emit({.FollowingParent = &parent});
    app.Frames(5);
    parent.SetActive(false);
    const int next = Emit();
    app.Frames(5);
    ASSERT_TRUE(manager->GetParticleIfLoaded(next));
    EXPECT_TRUE(manager->GetParticleIfLoaded(next)->IsActive());
}
}
